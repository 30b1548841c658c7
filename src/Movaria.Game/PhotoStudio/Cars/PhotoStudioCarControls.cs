/*
 * Holds the steering and the lit lamp groups as state and writes both to the car on the set. The
 * setters change the state first and then call Apply, which also runs when a car has spawned, so a
 * new car takes over the current settings.
 */
using Movaria.Game.Driving;

namespace Movaria.Game.PhotoStudio.Cars;

/// <summary>Turns the car's front wheels, and switches its lamps group by group.</summary>
public sealed class PhotoStudioCarControls : Component
{
    private const float MostSteerAngle = 34;

    public required PhotoStudioCarSpawner PhotoStudioCarSpawner { get; init; }

    /// <summary>-1 to the left, 1 to the right.</summary>
    public float Steering { get; private set; }

    public LampGroups Lit { get; private set; } = LampGroups.Day;

    public void RotateWheels(float value)
    {
        // The clamp keeps the wheels within the steering limit: 0.5 gives an angle of 17, and 3
        // counts as 1 and gives 34.
        Steering = Math.Clamp(value, -1, 1);
        Apply();
    }

    public void ToggleDayLights(bool state) => Toggle(LampGroups.Day, state);

    public void ToggleBrakeLights(bool state) => Toggle(LampGroups.Brake, state);

    public void ToggleLowBeamLights(bool state) => Toggle(LampGroups.LowBeam, state);

    public void ToggleHighBeamLights(bool state) => Toggle(LampGroups.HighBeam, state);

    public void ToggleReverseLights(bool state) => Toggle(LampGroups.Reverse, state);

    public void ToggleTailLights(bool state) => Toggle(LampGroups.Tail, state);

    public void ToggleLeftBlinkerLights(bool state) => Toggle(LampGroups.LeftBlinker, state);

    public void ToggleRightBlinkerLights(bool state) => Toggle(LampGroups.RightBlinker, state);

    protected override void OnCreated() => PhotoStudioCarSpawner.CarSpawned += _ => Apply();

    private void Toggle(LampGroups group, bool state)
    {
        // Touches the bits of this group and leaves the others: with Day lit, switching Brake on
        // gives Day and Brake, and switching Day off then leaves Brake.
        Lit = state ? Lit | group : Lit & ~group;
        Apply();
    }

    // What is set before the car has come holds for it, too.
    private void Apply()
    {
        if (PhotoStudioCarSpawner.ActiveCar.Alive is not { } car)
            return;
        car.ShownSteerAngle = Steering * MostSteerAngle;
        car.Object.GetRequired<CarLamps>().Switched = Lit;
    }
}
