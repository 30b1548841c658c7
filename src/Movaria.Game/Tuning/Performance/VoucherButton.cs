/*
 * Shows how many vouchers the player holds and offers an upgrade for three of them. RefreshButton
 * decides: it reads the count, lights the tickets and stores or drops the action that a click
 * runs, so it has to be called again when the part or the count changes.
 */
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>The vouchers that the player has collected; three of them pay for a tier.</summary>
internal sealed class VoucherButton : ClickControl
{
    private const int Needed = 3;

    private readonly VoucherButtonPart[] _voucherParts = [new(), new(), new()];
    private Action? _act;

    public VoucherButton()
    {
        Name = "Voucher";
        this.High(44).Pad(Space.M, 0);
        Add(
            new Row(Space.S)
            {
                new Row(2).Holding(_voucherParts),
                new Label(Localized.Text("UPGRADE_VOUCHERS"), TypeScale.Label).Shrinking().Grows(),
            }.Packs(Align.Center)
        );
        // Hooked up once and reads the field at the click, so a refresh replaces the action
        // instead of adding a second one.
        Clicked += () => _act?.Invoke();
    }

    public void RefreshButton(CarPart partDefinition, Action act)
    {
        int count = GameEconomyManager.Instance.GetVoucherCount();
        Visible = count > 0 && !partDefinition.IsMaxedOut;
        // With 2 vouchers, two tickets light up and the button shows but is disabled; with 5, all
        // three light up and it can be pressed.
        for (int i = 0; i < _voucherParts.Length; i++)
            _voucherParts[i].IsActive = i < count;
        _act = count >= Needed && !partDefinition.IsMaxedOut ? act : null;
        Enabled = _act is not null;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(18 + 16 * Hover.Value)), Corner.Small, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}

/// <summary>One voucher, or the place for one.</summary>
internal sealed class VoucherButtonPart : Element
{
    private readonly Icon _mainImage = new(Symbol.TicketConfirmation, 20, Palette.Fog);

    public VoucherButtonPart() => Add(_mainImage);

    public bool IsActive
    {
        set => _mainImage.Color = value ? Palette.Amber : Palette.Fog;
    }
}
