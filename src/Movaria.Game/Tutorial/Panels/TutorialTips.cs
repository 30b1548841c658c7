using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>All tips that a place on the road can give. Each is for who hasn't thought of it himself.</summary>
internal static class TutorialTips
{
    /// <summary>Metres beside the middle of the lane, from which a car isn't wholly in it any more.</summary>
    private const float LaneLeft = 1;

    private static VehicleController? Car => LevelManager.Instance.PlayerCar.Alive;

    public static Dictionary<FirstTimeTutorialPopups, InteractWithControl> For(UISinglePlayer hud)
    {
        var (buttons, places) = (hud.CarControlButtonsPanel, hud.Places);
        return new()
        {
            [FirstTimeTutorialPopups.StartEngine] = Tip("HINT_ENGINE_FIRST", () => !hud.EngineActive, null, DrivingAction.Engine),
            [FirstTimeTutorialPopups.PutOnSeatbelt] = Tip("TUTORIAL_SEATBELT", () => !HasBelt(), () => buttons.SeatBelt.View, SeatBelt),
            [FirstTimeTutorialPopups.Accelerate] = Tip("ACTION_THROTTLE", () => Car?.SpeedKmh < 5, () => hud.Driver.Layout.Acceleration, Throttle),
            [FirstTimeTutorialPopups.SlowDown] = Tip("TUTORIAL_TIP_BRAKE", IsDrivingAtRedLight, () => hud.Driver.Layout.Brake, Brake),
            [FirstTimeTutorialPopups.Blinker] = Tip(
                "TUTORIAL_TIP_BLINKER",
                () => Car?.Lights.Indicator == BlinkerState.None,
                () => buttons.LeftBlinkerToggle.View,
                BlinkerLeft
            ),
            [FirstTimeTutorialPopups.GPS] = Tip("TUTORIAL_TIP_MAP", () => true, () => places.Minimap, Map),
            [FirstTimeTutorialPopups.TrafficSign] = Tip(
                "TUTORIAL_TIP_SIGN",
                () => Car is { } car && car.SpeedKmh > new RoadLimit().Follow(car.Transform),
                () => hud.Layout.SpeedLimit
            ),
            [FirstTimeTutorialPopups.Mistakes] = Tip("TUTORIAL_TIP_MISTAKES", () => true, null),
            [FirstTimeTutorialPopups.TiltControl] = Steering(),
            [FirstTimeTutorialPopups.SteeringControl] = Steering(),
            [FirstTimeTutorialPopups.ArrowControl] = Steering(),
        };

        InteractWithControl Steering() =>
            Tip(
                "HINT_STEER",
                () => Car is { } car && LaneFacts.LaneUnder(car.Transform, reach: 10)?.Offset > LaneLeft,
                () => hud.Driver.Layout.LeftArrow ?? (Element?)hud.Driver.Layout.SteeringWheel,
                SteerLeft,
                SteerRight
            );
    }

    private static InteractWithControl Tip(string textKey, Func<bool> isWanted, Func<Element?>? control, params DrivingAction[] actions) =>
        new()
        {
            TextKey = textKey,
            IsWanted = isWanted,
            Control = control,
            Actions = actions,
            FreezeTime = true,
        };

    private static bool IsDrivingAtRedLight() =>
        Car is { SpeedKmh: > 20 } car
        && LaneFacts.LaneFollowedBy(car.Transform, reach: 10)?.Lane.Next is [TurnLane turn, ..]
        && CityMap.Instance.Traffic.SignalsAt(turn.Junction)?.ColourOf(turn) == SignalColour.Red;

    private static bool HasBelt() => LevelManager.Instance.VehicleControllerManager.SeatbeltOn;
}
