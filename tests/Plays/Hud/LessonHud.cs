using Movaria.Game;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Hud;

/// <summary>What the HUD does where driving is judged, here in a mode of this play's own: belt reminder, speed limit, and a brake that waits instead of reversing.</summary>
internal sealed class LessonHud : Play
{
    public override async Task Run(Player player)
    {
        await new GarageOpening().Open(player.Game);
        var level = LevelManager.Instance;
        level.SetMap(LevelManager.DEFAULT_MAP_NAME);
        level.SetTimeOfDay(DayTime.Day);
        GameStateManager.Instance.Plan = GameStateManager.Instance.Plan with { GivenCar = "metroline" };
        GameStateManager.Instance.ChangeState(new JudgedRide());
        await SceneLoaderManager.Settled();
        var hud = player.Hud;
        var car = hud.Vehicle!;
        var messenger = player.Game.Get<Messenger>();
        bool chimes = false;
        using var on = messenger.Subscribe(Topics.Controls.SEATBELT_OFF_ENGINE_ON, () => chimes = true);
        using var off = messenger.Subscribe(Topics.Controls.SEATBELT_ON_ENGINE_OFF, () => chimes = false);

        await player.Press(DrivingAction.Engine);
        await player.Wait(1.5f);
        player.Check(
            "a standing car reminds of the belt without a chime",
            hud.CarControlButtonsPanel.SeatBelt.IsReminding && player.Sees("SeatbeltLamp") && !chimes
        );
        await player.Picture("belt");
        player.Hold(DrivingAction.Throttle);
        await player.Until("a rolling one chimes", () => chimes && car.SpeedKmh > 15, atMost: 10);
        await player.Press(DrivingAction.SeatBelt);
        player.Check("until the belt is on", !chimes && player.Sees("SpeedLimit"));

        for (int toast = 1; toast <= 6; toast++)
            hud.Notification.Show($"Message {toast}", isPositive: toast % 2 == 0);
        await player.Wait(0.8f);
        player.Check("four toasts at most", player.Shown().Count(element => element.Name == "Toast") == 4);
        await player.Picture("under-way");

        player.Release(DrivingAction.Throttle);
        player.Hold(DrivingAction.Brake);
        await player.Until("the bus stops", () => car.SpeedKmh < 0.2f);
        await player.Wait(2);
        player.Check("a foot that stays on the brake waits, and the toasts are gone", car.Transmission.Gear > 0 && !player.Sees("Toast"));

        player.Release(DrivingAction.Brake);
        car.Teleport(car.Transform.Pose, speed: 20);
        await player.Wait(0.15f);
        player.Check("the sign pulses when the bus is too fast", player.Find("SpeedLimit")!.Zoom > 1);
        await player.Picture("too-fast");
    }

    private sealed class JudgedRide() : LevelState(GameStateID.FreeRide)
    {
        public override bool JudgesDriving => true;

        public override bool StartsEngine => false;
    }
}
