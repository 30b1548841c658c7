/*
 * Builds the objects of the first drive under one root: checkpoints, a parking bay, traffic light
 * triggers, tips and, if named, a dream car. Furnish runs once through these and hands the
 * checkpoints, the bay and the lanes of the way to the controller it returns. Places are given as
 * a road and a distance along it; At and LaneOf turn them into poses on the lane. Parked cars are
 * cleared around the start, the bay and the dream car.
 */
using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.Navigation.Guidance;
using Movaria.Game.Tutorial.Panels;
using Movaria.Roads.Network;

namespace Movaria.Game.Tutorial.World;

/// <summary>Puts what the first drive needs on the streets of its map.</summary>
internal sealed class TutorialWorld(SceneObject root, CityMap map, DynamicLoadrixManager parkedCars)
{
    private const float ClearedRadius = 11,
        StartRadius = 15,
        StopZone = 34,
        BayLength = 5.9f;

    public TutorialCheckpointsController Furnish(TutorialData data)
    {
        // Select is deferred: the objects are created when the spread below enumerates this, after
        // the bay, lights and tips. Enumerating it a second time would add them all again.
        var checkpoints = data.Checkpoints.Select((place, i) => At(root.AddChild($"Checkpoint {i + 1}"), place).Add(new TutorialCheckpoint()));
        // The first metres are roomy.
        parkedCars.ClearParkedCars(map.Places.Starts[0].Pose.ToWorld(Vector3.UnitZ * 6), StartRadius);
        var park = AddBay(data.Bay);
        AddLights(data.RedLight);
        foreach (var tip in data.Tips)
        {
            var place = At(root.AddChild($"{tip.Panel} tip"), tip.Place);
            place.Add(new TutorialCheckpoint());
            place.Add(
                tip.Panel == FirstTimeTutorialPopups.ArrowControl
                    ? new ShowControlTutorialTrigger()
                    : new ShowTutorialTrigger { PanelToShow = tip.Panel }
            );
        }

        if (data.DreamCar != "")
            AddDreamCar(data.DreamCar, park.Transform);
        root.AddChild("RoadGuide").Add(new RoadGuide());
        return root.Add(
            new TutorialCheckpointsController
            {
                Checkpoints = [.. checkpoints],
                CarParkArea = park,
                Way = [.. data.Way.Select(LaneOf)],
            }
        );
    }

    private void AddLights(TutorialPlace place)
    {
        var lane = LaneOf(place);
        var junction = lane.End!;
        var road = junction.Arms.First(arm => arm.Incoming.Contains(lane));
        // Picks a crossing road: for unit directions, a dot product under 0.7 either way means at
        // least about 45 degrees off our line, which rules out the arm straight ahead. First
        // throws if the junction has none.
        var other = junction.Arms.First(arm => arm != road && MathF.Abs(Vector3.Dot(arm.Outward, road.Outward)) < 0.7f);
        var trigger = At(root.AddChild("TrafficLightTrigger"), place);
        trigger.Add(new TutorialCheckpoint());
        trigger.Add(
            new TutorialTrafficLightTrigger
            {
                Map = map,
                Junction = junction,
                OtherRoad = other,
            }
        );

        // Half a StopZone before the end of the lane: on a lane of 100 the object sits at 83, so a
        // zone of 34 centred there spans 66 to 100.
        var stop = At(root.AddChild("StopAtLight"), place with { Along = lane.Length - StopZone / 2 });
        stop.Add(new TutorialCheckpoint { Length = StopZone });
        stop.Add(
            new TutorialStopAtLightChecker
            {
                Map = map,
                Junction = junction,
                Road = road,
            }
        );
    }

    private TutorialCarParkArea AddBay(TutorialPlace place)
    {
        var spot = At(root.AddChild("ParkArea"), place);
        var beside = spot.Transform.Position + spot.Transform.Right * 3;
        // The place only points to the bay: the one nearest to a point 3 to the right of the lane
        // wins. Only the position moves there; the rotation stays that of the lane.
        spot.Transform.Position = map.Places.ParkingBays.MinBy(bay => Vector3.Distance(bay.Position, beside))!.Position;
        parkedCars.ClearParkedCars(spot.Transform.Position - spot.Transform.Forward * 4, ClearedRadius);
        spot.Active = false;
        return spot.Add(new TutorialCarParkArea());
    }

    // In the next bay but one: there is room to drive into that of the learner.
    private void AddDreamCar(string car, Transform bay)
    {
        var place = root.AddChild("DreamCar");
        place.Layer = Layers.Vehicle;
        // Two bay lengths along the local Z axis, 11.8, which leaves one bay between.
        place.Transform.Pose = new Pose(bay.Pose.ToWorld(Vector3.UnitZ * 2 * BayLength), bay.Rotation);
        parkedCars.ClearParkedCars(place.Transform.Position, BayLength / 2);
        place.Add(new FTUECarSpawner { CarPrefab = car });
    }

    private SceneObject At(SceneObject thing, TutorialPlace place)
    {
        var lane = LaneOf(place);
        thing.Transform.Pose = Pose.Facing(lane.Curve.AtExtended(place.Along), lane.Curve.DirectionAt(place.Along));
        return thing;
    }

    private Lane LaneOf(TutorialPlace place) => LaneOf(place.Road);

    /// <summary>
    /// Uses the first forward lane of the road, so distances along a place count from the start of
    /// that lane. An unknown road stops the furnishing with an exception that names it.
    /// </summary>
    private Lane LaneOf(string road) =>
        map.Network.Roads.FirstOrDefault(known => known.Description.Id == road)?.Forward[0]
        ?? throw new InvalidDataException($"{TutorialData.Address}: the map has no road \"{road}\"");
}
