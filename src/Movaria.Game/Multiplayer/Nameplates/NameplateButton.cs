using Movaria.Game.Hud;

namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>One action on a nameplate. It bears the key while that would press it.</summary>
internal sealed class NameplateButton : ClickControl
{
    private readonly Label _text = new("", TypeScale.Label);
    private readonly KeyCap _key = new("");

    public NameplateButton(NameplateAction action)
    {
        Action = action;
        Height = 36;
        Padding = new Edges(Space.S, 0);
        Add(new Row(Space.Xs) { action.Symbol.Icon(20, Palette.Signal), _text, _key }.Packs(Align.Center));
        Clicked += action.Press;
    }

    public NameplateAction Action { get; }

    // The mouse belongs to whoever drives with it: the focus stays where it is.
    public override bool Focusable => false;

    public void Update(NameplateOffers offers)
    {
        if (!Visible)
            return;

        Name = _text.Text = Action.Text;
        _key.Visible = offers.AtHand == Action;
        if (_key.Visible)
            _key.Text = offers.KeyName;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, HudPlate.Ground, Corner.Small);
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(40 * Hover.Value + 30 * Press.Value)), Corner.Small);
        painter.Outline(LocalBounds, Palette.Signal.WithAlpha(110), 1, Corner.Small);
    }
}
