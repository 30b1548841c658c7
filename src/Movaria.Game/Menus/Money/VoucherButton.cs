using Movaria.Game.Economy;
using Movaria.Game.Texts;

namespace Movaria.Game.Menus.Money;

/// <summary>The vouchers that the player has collected; three of them pay for an upgrade or a part.</summary>
public sealed class VoucherButton : ClickControl
{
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
        Clicked += () => _act?.Invoke();
    }

    /// <param name="isForSale">Whether there is anything to pay for.</param>
    public void RefreshButton(bool isForSale, Action act)
    {
        var economy = GameEconomyManager.Instance;
        int count = economy.GetVoucherCount();
        Visible = count > 0 && isForSale;
        for (int i = 0; i < _voucherParts.Length; i++)
            _voucherParts[i].IsActive = i < count;
        _act = economy.HasEnoughVouchers && isForSale ? act : null;
        Enabled = _act is not null;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Asphalt.WithAlpha(200), Corner.Small, Corner.Lean);
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(18 + 16 * Hover.Value)), Corner.Small, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}

/// <summary>One voucher, or the place for one.</summary>
internal sealed class VoucherButtonPart : Element
{
    private readonly Icon _mainImage = new(Symbol.TicketConfirmation, 20, Palette.Fog);
    private bool _isActive;

    public VoucherButtonPart() => Add(_mainImage);

    public bool IsActive
    {
        set
        {
            _isActive = value;
            _mainImage.Color = value ? Palette.Amber : Palette.Fog;
            Invalidate();
        }
    }

    protected override void Paint(Painter painter)
    {
        if (_isActive)
            painter.Circle(new(LocalBounds.MidX, LocalBounds.MidY), 13, Palette.Amber.WithAlpha(50));
    }
}
