namespace Movaria.Game.Menus.Popups;

/// <summary>Explains a parking task. It takes the driver's hands off the wheel, so the world waits meanwhile.</summary>
public sealed class ParkingPopup : NoticePanel
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.SHOW_PARKING_POPUP, Open);
    }

    protected override void OnOpen() => Time.Pause(UntilClosed);

    protected override Element Build() => Notice(Symbol.Parking, "PARKING_HINT_TITLE", Text("PARKING_HINT_MESSAGE"));
}
