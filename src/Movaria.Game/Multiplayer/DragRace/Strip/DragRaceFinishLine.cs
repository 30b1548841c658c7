using Movaria.Game.States;
using CityStrip = Movaria.City.Plan.DragStrip;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// Sees the player's own car cross the line of its strip. At 200 km/h a step of the physics is a metre, so it works out
/// when within the step the car's nose was there.
/// </summary>
internal sealed class DragRaceFinishLine : Component
{
    private (float Along, double Time)? _before;

    /// <summary>Seconds since green; null while the player doesn't race here.</summary>
    public required Func<double?> RaceTime { get; init; }

    /// <summary>Gets the racer's time.</summary>
    public required Action<float> Crossed { get; init; }

    protected override void OnFixedStep()
    {
        if (RaceTime() is not { } time || LevelManager.Instance.PlayerCar.Alive is not { } car)
        {
            _before = null;
            return;
        }

        float along = Transform.ToLocal(car.Transform.Position).Z + car.Design.Size.NoseZ;
        if (_before is var (alongBefore, timeBefore) && alongBefore < CityStrip.Length && along >= CityStrip.Length)
        {
            Log.Info($"COLLIDED WITH {car.Object.Name}");
            float share = (CityStrip.Length - alongBefore) / (along - alongBefore);
            Crossed((float)(timeBefore + share * (time - timeBefore)));
        }

        _before = (along, time);
    }
}
