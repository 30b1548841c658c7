using Movaria.Game.Audio;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Lessons.Results;

/// <summary>A voucher has been won. It stays until its button is pressed.</summary>
public sealed class VoucherPopup : BasePanel, IPopup
{
    public event Action? Closed;

    public void CloseOnBlack() { }

    protected override void OnOpen() => AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Voucher_Win);

    protected override void OnClose()
    {
        if (IsDestroyed)
            return;
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Voucher_Collect);
        Closed?.Invoke();
    }

    protected override Element Build() =>
        Overlay(
            new Dialog(
                Symbol.TicketConfirmation,
                Text("VOUCHER_TITLE"),
                Text("VOUCHER_MESSAGE", GameEconomyManager.Instance.GetVoucherCount()),
                new Button(Text("VOUCHER_TAKE"), ButtonKind.Primary, Symbol.CheckBold).Named("PopupYes").OnClick(Close)
            )
        );
}
