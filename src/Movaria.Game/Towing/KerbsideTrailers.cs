using Movaria.City;
using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.States;

namespace Movaria.Game.Towing;

internal sealed class TrailerStands : MapFitting
{
    public override MapPart Prepare(GeneratedCity city) => new("Trailers", root => root.Add(new KerbsideTrailers()));
}

/// <summary>In a free ride, trailers for the player's car stand in bays near the start, with room in front to back up to them.</summary>
internal sealed class KerbsideTrailers : Component
{
    private const float Nearest = 18,
        Farthest = 260,
        BehindTail = 9,
        Crown = 7,
        PerTree = 60;

    /// <summary>Metres of free kerb that a car needs in front of the coupling.</summary>
    private const float Room = 9;

    [Inject]
    private TrailerFactory _factory;
    private int _round;

    protected override void OnCreated() => Listen(Topics.Garage.CAR_SPAWNED, OnCarSpawned);

    private void OnCarSpawned(SceneObject car)
    {
        if (GameStateManager.Mode is { HasTrailers: true } && car.Get<TowTrailer>() is { } tow)
            Bring(tow).Forget();
    }

    private async Task Bring(TowTrailer tow)
    {
        int round = ++_round;
        foreach (var other in _factory.Trailers.Where(trailer => trailer.Car is null).ToList())
            other.Object.Destroy();

        var start = tow.Transform.Pose;
        var trees = CityMap
            .Instance.Scene.Props.Where(prop => prop.Model.StartsWith("Tree", StringComparison.Ordinal) && !prop.IsSmall)
            .Select(prop => prop.Home.Translation)
            .Where(tree => Vector3.Distance(tree, start.Position) < Farthest + BehindTail)
            .ToList();
        var bays = CityMap
            .Instance.Places.ParkingBays.Where(bay => Vector3.Distance(bay.Position, start.Position) is > Nearest and < Farthest)
            // Those that he will drive by come first. Under trees the camera behind a tall trailer would see only leaves.
            .OrderBy(bay => Vector3.Distance(bay.Position, start.ToWorld(Vector3.UnitZ * 40)) + PerTree * TreesBehind(bay))
            .ToList();
        foreach (string name in _factory.Names.Where(name => tow.Fits(_factory.DesignOf(name).Spec.HitchHeight)))
        {
            var spec = _factory.DesignOf(name).Spec;
            float length = spec.DrawbarLength - spec.BodyOffset + spec.Size.Z / 2 + Room;
            if (bays.Find(bay => IsFree(bay, length)) is not { } first)
                continue;

            var heading = new Vector3(first.Heading.X, 0, first.Heading.Y);
            // The first bay is the one at the tail.
            var place = first.Position + heading * (spec.Size.Z / 2 - spec.BodyOffset - 2.5f);
            bays.RemoveAll(bay => Vector3.Distance(bay.Position, first.Position) < length + 12);
            for (float along = 0; along < length; along += 4)
                DynamicLoadrixManager.InstanceOrNull?.ClearParkedCars(first.Position + heading * along, 4);
            var made = await _factory.Bring(name, Pose.Facing(place, heading), Object);
            UntilDestroyed.ThrowIfCancellationRequested();
            if (round != _round)
            {
                // Meanwhile the player has got another car, which has trailers of its own brought.
                made.Object.Destroy();
                return;
            }
        }

        int TreesBehind(ParkingBay bay)
        {
            var eye = bay.Position - new Vector3(bay.Heading.X, 0, bay.Heading.Y) * BehindTail;
            return trees.Count(tree => Vector3.Distance(tree, eye) < Crown);
        }

        bool IsFree(ParkingBay first, float length)
        {
            var heading = new Vector3(first.Heading.X, 0, first.Heading.Y);
            for (float along = 5.9f; along < length; along += 5.9f)
            {
                if (!bays.Exists(bay => Vector3.DistanceSquared(bay.Position, first.Position + heading * along) < 2))
                    return false;
            }

            return true;
        }
    }
}
