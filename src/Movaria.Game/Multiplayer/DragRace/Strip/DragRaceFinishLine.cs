using Movaria.Game.States;
using CityStrip = Movaria.City.Plan.DragStrip;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// Sees the player's own car cross the line of its strip. At 200 km/h a step of the physics is a metre, so it works out
/// when within the step the car's nose was there.
/// </summary>
internal sealed class DragRaceFinishLine : Component
{
    [Inject]
    private DragRaces _races;

    private (float Along, double Time)? _before;

    public required DragRaceSetup Setup { get; init; }

    protected override void OnFixedStep()
    {
        if (_races.Local is not { } racer || racer.RaceSetup != Setup || LevelManager.Instance.PlayerCar.Alive is not { } car)
        {
            _before = null;
            return;
        }

        float along = Transform.ToLocal(car.Transform.Position).Z + car.Design.Size.NoseZ;
        double time = racer.SinceGreen;
        if (_before is var (alongBefore, timeBefore) && alongBefore < CityStrip.Length && along >= CityStrip.Length)
        {
            float share = (CityStrip.Length - alongBefore) / (along - alongBefore);
            racer.OnLocalPlayerHitFinishLine(Setup, (float)(timeBefore + share * (time - timeBefore)));
        }

        _before = (along, time);
    }
}
