using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// Racers are put to the start wherever others wait. Of the cars that stand inside one another there, only one is shown: the
/// player's own, or else the racer's.
/// </summary>
internal sealed class CrowdedStarts(DragRaceSetup[] strips) : Component
{
    /// <summary>Two cars whose places are farther apart don't touch.</summary>
    private const float Width = 2.2f,
        Length = 5;

    private readonly List<RemoteCar> _cars = [];

    protected override void OnFrame()
    {
        _cars.Clear();
        foreach (var car in World.FindAll(into: _cars))
            car.IsInTheWay = IsInTheWay(car);
    }

    private bool IsInTheWay(RemoteCar car)
    {
        foreach (var strip in strips)
        {
            if (strip.IsReserved() && (IsInTheWay(car, strip, strip.PositionA) || IsInTheWay(car, strip, strip.PositionB)))
                return true;
        }

        return false;
    }

    private bool IsInTheWay(RemoteCar car, DragRaceSetup strip, in Pose start)
    {
        if (!StandsAt(start, car))
            return false;
        if (LevelManager.Instance.PlayerCar.Alive is { } own && StandsAt(start, own))
            return true;

        bool isRacerThere = false;
        foreach (var other in _cars)
            isRacerThere |= strip.IsParticipant(other.Shared.Owner) && StandsAt(start, other);
        return isRacerThere && !strip.IsParticipant(car.Shared.Owner);
    }

    private static bool StandsAt(in Pose start, Component car) =>
        start.ToLocal(car.Transform.Position) is var place && MathF.Abs(place.X) < Width && MathF.Abs(place.Z) < Length;
}
