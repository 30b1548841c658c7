using Movaria.Game.City;
using Movaria.Game.States;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Game.Tutorial.World;

/// <summary>Turns the lights ahead red when the learner comes along for the first time.</summary>
public sealed class TutorialTrafficLightTrigger : Component
{
    // Whoever creeps along still finds it red.
    private const float RedSeconds = 40;

    private bool _firstTriggerEntry;

    public required CityMap Map { get; init; }

    public required Junction Junction { get; init; }

    /// <summary>The road that gets green.</summary>
    public required Arm OtherRoad { get; init; }

    public void SetTrafficLightToRed() => Map.Traffic.SignalsAt(Junction)?.ForceGreen(OtherRoad, RedSeconds);

    protected override void OnCreated()
    {
        Object.GetRequired<TutorialCheckpoint>().ReachedOnTheWay += OnReached;
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, () => _firstTriggerEntry = false);
    }

    private void OnReached()
    {
        if (_firstTriggerEntry)
            return;

        _firstTriggerEntry = true;
        SetTrafficLightToRed();
    }
}

/// <summary>Notices that the learner has stopped at the red light, and lets him go on soon.</summary>
public sealed class TutorialStopAtLightChecker : Component
{
    /// <summary>In m/s.</summary>
    private const float STOP_SPEED = 0.5f;

    private const float GreenSeconds = 15;

    private TutorialCheckpoint _zone = null!;
    private bool _completed;

    public required CityMap Map { get; init; }

    public required Junction Junction { get; init; }

    /// <summary>The learner's road.</summary>
    public required Arm Road { get; init; }

    private SignalState? Lights => Map.Traffic.SignalsAt(Junction);

    protected override void OnCreated()
    {
        _zone = Object.GetRequired<TutorialCheckpoint>();
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, () => _completed = false);
    }

    protected override void OnFrame()
    {
        if (
            _completed
            || !_zone.IsInside
            || Lights?.ColourOf(Road) != SignalColour.Red
            || LevelManager.Instance.PlayerCar.Alive is not { } car
            || MathF.Abs(car.Speed) >= STOP_SPEED
        )
            return;

        _completed = true;
        Publish(Topics.Tutorial.TUTORIAL_TRAFFIC_LIGHTS);
        Lights?.ForceGreen(Road, GreenSeconds);
    }
}
