using Movaria.Game.Online;
using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>Opens the link that is clicked in a marked label; keys and gamepad open its first one.</summary>
public sealed class LinkClickHandler : ClickControl
{
    private readonly Label _label;
    private readonly string? _firstLink;
    private string? _clickedLink;

    public LinkClickHandler(Label label)
    {
        (_label, _firstLink) = (label, RichText.Parse(label.Text).Find(span => span.Link is not null).Link);
        Add(label);
        Clicked += () => GameHost.Current.Get<Links>().Open(_clickedLink ?? _firstLink);
    }

    public override bool Focusable => _firstLink is not null;

    protected override bool Hits(SKPoint local) => _firstLink is not null && LinkAt(local) is not null;

    protected override void OnPointerUp(ref PointerEvent e)
    {
        _clickedLink = LinkAt(FromLayer(e.Position));
        base.OnPointerUp(ref e);
        _clickedLink = null;
    }

    protected override void Paint(Painter painter) => PaintRing(painter, Corner.Small);

    private string? LinkAt(SKPoint local) => _label.LinkAt(new SKPoint(local.X - _label.Bounds.Left, local.Y - _label.Bounds.Top));
}
