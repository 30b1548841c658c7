namespace Movaria.Game.Menus.Popups;

/// <summary>Greets a player who owns no car yet.</summary>
public sealed class UIBuyYourFirstCar : NoticePanel
{
    protected override Element Build() => Notice(Symbol.CarSports, "FIRST_CAR_TITLE", Text("FIRST_CAR_MESSAGE"));
}
