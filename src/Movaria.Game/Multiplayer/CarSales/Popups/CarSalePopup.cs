using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>One of the two windows of a sale. Invitations of others wait until it is closed.</summary>
internal abstract class CarSalePopup : BasePanel, IPopup
{
    public static bool IsModalOpen => UIManager.InstanceOrNull?.CurrentPanel is CarSalePopup;

    public void CloseOnBlack() => Close();
}
