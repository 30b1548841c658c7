/*
 * Gives a play's player the words for the tutorial drive: whether a tip waits, whether an
 * objective is done, and how to get to the bay. TakeFirstDrive turns the pages and then calls
 * DriveToBay again and again, answering a tip whenever one stops it. DriveToBay plans afresh from
 * the car's position on each call, so it can be broken off and resumed anywhere along the way.
 * PathThrough turns the roads of the route into points to follow.
 */
using Movaria.Game.City;
using Movaria.Game.Loading;
using Movaria.Game.States;
using Movaria.Game.Tutorial.Objectives;
using Movaria.Game.Tutorial.Panels;
using Movaria.Game.Tutorial.World;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Roads.Network;

namespace Movaria.Plays.Tutorial;

/// <summary>What a play's player does on the first drive.</summary>
internal static class TutorialWords
{
    /// <summary>
    /// Metres before the bay from which the car can still turn in from the road, and from which it
    /// can straighten up when already between the parked cars.
    /// </summary>
    private const float RoomToPullIn = 18,
        RoomInRow = 8;

    /// <summary>
    /// Road ids in driving order. PathThrough joins each to one before it, so they must follow on
    /// from each other.
    /// </summary>
    private static readonly string[] Way = ["start", "to-lights", "after-lights", "bay"];

    extension(Player player)
    {
        /// <summary>The world waits for this one press.</summary>
        public bool IsToldToPress => player.Game.World.FindAll<InteractWithControl>().Any(tip => tip.TakesInput);

        public bool HasDone(TutorialObjectiveType objective) => player.Game.World.Find<TutorialObjectivesTracker>()!.IsObjectiveCompleted(objective);

        /// <summary>From its first page to the main menu, with nothing looked at on the way.</summary>
        public async Task TakeFirstDrive()
        {
            while (!player.Sees("Objectives"))
            {
                await player.UntilFocusOn("Continue");
                await player.Press(Key.Enter);
                await player.Wait(0.4f);
            }

            while (!player.HasDone(TutorialObjectiveType.Parking))
            {
                await player.DriveToBay(() => player.IsToldToPress);
                if (player.IsToldToPress)
                    await player.Press(Key.Enter);
                await player.Wait(0.5f);
            }

            await player.UntilFocusOn("MainMenu");
            await player.Press(Key.Enter);
            await player.Until("the garage is there", () => GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning);
        }

        /// <summary>From wherever on the way the car is into the bay, as a careful person would.</summary>
        public async Task DriveToBay(Func<bool>? until = null)
        {
            var bay = player.Game.World.Find<TutorialCarParkArea>(Include.Inactive)!.Transform;
            // In the bay's own frame X is sideways and Z runs along its heading, so a negative Z
            // is before it.
            if (bay.ToLocal(player.Car.Transform.Position) is { X: > -6 and < 6, Z: > -RoomToPullIn } place)
            {
                // Too near or past it: back first. Between the parked cars there is less room than on the road.
                bool isInRow = MathF.Abs(place.X) < 1.5f;
                // From X = 0 and Z = -5 it backs up 3 m, to 8 m before the bay. From X = 3 and Z =
                // 2 it backs up 20 m, to 18 m before it.
                await player.BackUp(place.Z + (isInRow ? RoomInRow : RoomToPullIn));
                if (isInRow)
                {
                    // Six points on the bay's axis, from 4.8 m before its origin to 0.2 m past it.
                    var ahead = Enumerable.Range(0, 6).Select(metres => bay.ToWorld(Vector3.UnitZ * (metres - 4.8f)));
                    await player.DriveAlong([player.Car.Transform.Position, .. ahead], new DrivingStyle { TopSpeed = 10 }, until);
                    return;
                }
            }

            var path = PathThrough([.. Way.Select(id => CityMap.Instance.Network.Roads.First(road => road.Description.Id == id).Forward[0])]);
            var car = player.Car.Transform;
            // Drops all points up to and including the one nearest the car, so that the path
            // doesn't lead it backwards.
            path.RemoveRange(0, path.Index().MinBy(point => Vector3.Distance(point.Item, car.Position)).Index + 1);
            path.RemoveAll(point => Vector3.Distance(point, path[^1]) < 0.01f && point != path[^1]);
            // What lies beyond the point nearest the bay is cut off before PullIn gets the path.
            int end = path.Index().MinBy(point => Vector3.Distance(point.Item, bay.Position)).Index;
            path.RemoveRange(end + 1, path.Count - end - 1);
            DrivingWords.PullIn(path, bay);
            await player.DriveAlong(path, new DrivingStyle { TopSpeed = 40 }, until);
        }
    }

    private static List<Vector3> PathThrough(Lane[] lanes)
    {
        var points = new List<Vector3>();
        foreach (var lane in lanes)
        {
            // Lanes don't touch at a junction. The turn between them is the one leading into this
            // lane that itself comes from a lane of the route, and First throws if there is none.
            if (points.Count > 0)
                Add(lane.Previous.First(turn => turn.Previous.Intersect(lanes).Any()));
            Add(lane);
        }
        return points;

        void Add(Lane lane)
        {
            // Points lie 1 m apart and start half a metre in: a lane of 3 m gives 0.5, 1.5 and
            // 2.5, which leaves 1 m to the next lane's first point.
            for (float along = 0.5f; along < lane.Length; along += 1)
                points.Add(lane.Curve.At(along));
        }
    }
}
