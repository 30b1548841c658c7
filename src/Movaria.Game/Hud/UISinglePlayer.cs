using Movaria.Game.Cameras;
using Movaria.Game.City.Respawn;
using Movaria.Game.Core;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using SkiaSharp;

namespace Movaria.Game.Hud;

/// <summary>The HUD of lessons, exams and the free ride: it adds toasts, the pause with its restart, and the car wash.</summary>
public class UISinglePlayer : UIInGameBase
{
    [Inject]
    private Strings _strings = null!;
    private readonly Panel _topLine = Line("TopLine"),
        _botLine = Line("BotLine");

    public UISinglePlayer(PlayerDriver driver)
        : base(driver) => Notification = new UINotification { Place = Layout.Toasts };

    public UINotification Notification { get; }

    public void RestartButton()
    {
        if (!Mode.CanRestart)
        {
            Reset();
            return;
        }

        if (Mode.LogsLevels)
            LogRestartEvent();
        RestartInPlace().Forget();
    }

    /// <summary>Puts the car back where the drive began.</summary>
    public void Reset()
    {
        var holder = Object.GetInParents<GameplayContainer>()!.CarHolder;
        if (SpawningSystem.SpawnPoint is { } start)
            holder.Position = start.Position;
        Vehicle?.Teleport(new Pose(holder.Position, holder.Rotation));
        Vehicle?.Object.GetInChildren<Curtain>()?.Reveal();
    }

    /// <summary>Draws a line along the upper and the lower edge, to be seen from the corner of the eye.</summary>
    /// <param name="htmlColor">Such as "#FFC043". Anything else takes the lines away.</param>
    public void SetNotificationColor(string htmlColor)
    {
        _topLine.Visible = _botLine.Visible = SKColor.TryParse(htmlColor, out var color);
        _topLine.Tint = _botLine.Tint = color;
    }

    public void FreeRideLog(string message) => Log.Info(message);

    public void FreeRideLogWarning(string message) => Log.Warning(message);

    protected override void OnCreated()
    {
        base.OnCreated();
        Layout.Upper.Add(_topLine.Pin(Anchor.TopEdge));
        Layout.Lower.Add(_botLine.Pin(Anchor.BottomEdge));
        Object.Add(Notification);
        // A finger that still lies on the pedal doesn't drive on after the pause.
        Object.Add(new PausePanel { Restart = RestartButton }).Opened += () => Driver.Layout.Acceleration.Release();
        Object.Add(new ParkingPopup());
        Listen(Topics.PointsOfInterest.CAR_WASH_REACHED, CarWashPanel.OnCarWashReached);
        Listen(Topics.Respawn.CAR_RESCUED, TellOfRescue);
    }

    private static Panel Line(string name) =>
        new Panel(PanelLook.Solid)
        {
            Edge = false,
            Radius = 0,
            Visible = false,
        }
            .Named(name)
            .High(3);

    private static void LogRestartEvent()
    {
        AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.RESTARTED);
        AnalyticsEventsHandler.LogLevelRestartEvent(AnalyticsKeywords.Progression.RestartMoment.MID_GAME);
    }

    private static async Task RestartInPlace()
    {
        var blocker = RaycastHandler.Instance;
        blocker.DisableGlobalRaycast();
        try
        {
            await Mode.Restart();
        }
        finally
        {
            blocker.EnableGlobalRaycast();
        }
    }

    private void TellOfRescue() => Notification.Show(_strings.Get("RESPAWN"), true);
}
