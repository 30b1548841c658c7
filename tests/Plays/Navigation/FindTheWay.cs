using Movaria.Game.FreeRide;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Roads.Navigation;

namespace Movaria.Plays.Navigation;

/// <summary>A click on the map: a line along the road, a new one for who leaves it, none on arrival.</summary>
internal sealed class FindTheWay : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<FreeRideOpening>();
        var (car, line, roads) = (LevelManager.Instance.PlayerCar!, GPSSystem.Instance.Line, PathFindingData.Instance);
        await player.Wait(1);
        player.Hold(Key.W);
        await player.Wait(0.5f);
        await player.Press(Key.M);
        await player.Wait(0.5f);
        player.Check("time stands still under the map", player.Game.Time.Paused.Any);

        var map = (FullMap)player.Find("FullMap")!;
        var carOnMap = map.View.Show(car.Transform.Position);
        player.Check("the pedal's key moves the map only when it is pressed anew", MathF.Abs(carOnMap.Y - map.Bounds.Height * 0.45f) < 5);
        player.Release(Key.W);
        await player.Wait(0.1f);
        await player.Press(Key.W, seconds: 0.2f);
        player.Check("and then at once", map.View.Show(car.Transform.Position).Y > carOnMap.Y + 20);
        await player.Press(Key.S, seconds: 0.2f);

        var goal = Array.Find(roads.allWaypointNodesPlay, node =>
            node.laneID >= 0
            && node.worldPosition - car.Transform.Position
                is { X: > 150 and < 250 or > -250 and < -150, Y: < 1, Z: > 100 and < 250 or > -250 and < -100 }
        )!;
        await ClickOn(goal);
        await player.Until("a click sets a route", () => line.IsShown);
        player.Check("it ends at the click", Vector3.Distance(line.Points[^1], goal.worldPosition) < 10);
        await player.Picture("route");
        await ClickOn(goal);
        player.Check("a second click removes it", !line.IsShown);
        await player.Drag(new(700, 300), new(600, 360));
        await player.Wait(0.3f);
        player.Check("a drag sets none", !line.IsShown);
        await ClickOn(goal);
        await player.TurnWheel(-9);
        player.Check("the wheel shows the whole land", map.MapZoom == FullMap.MIN_ZOOM);
        await player.Picture("whole-land");
        await player.Press(Key.M);
        await player.Wait(0.5f);
        player.Check("the same key closes it", !player.Game.Time.Paused.Any && !player.Sees("FullMap"));
        player.Check("the next turn is told", player.Sees("TurnHint"));
        await player.Picture("minimap");

        var first = line.Points;
        PutCarOn(
            Array.Find(roads.allWaypointNodesPlay, node =>
                node.laneID >= 0 && first.TrueForAll(point => Vector3.Distance(point, node.worldPosition) > 80)
            )!
        );
        await player.Until("off the route there is a new one", () => line.Points != first && line.IsShown);
        PutCarOn(roads.WaypointsOctree.GetNearest(line.Points[^1], 1)!);
        await player.Until("on arrival the line is gone", () => !line.IsShown);

        await player.Press(Key.M);
        await player.Wait(0.5f);
        player.Move(PadAxis.LeftX, 1);
        await player.Wait(0.3f);
        player.Move(PadAxis.LeftX, 0);
        await player.Press(PadButton.South);
        await player.Until("a gamepad sets a route, too", () => line.IsShown);
        await player.Press(PadButton.East);
        await player.Until("and closes the map", () => !player.Game.Time.Paused.Any);

        Task ClickOn(WaypointNodePlay node)
        {
            var at = map.View.Show(node.worldPosition);
            return player.Click(player.PlaceIn(map, at.X / map.Bounds.Width, at.Y / map.Bounds.Height));
        }

        void PutCarOn(WaypointNodePlay node) => car.Teleport(Pose.Facing(node.worldPosition + new Vector3(0, 0.1f, 0), node.Direction));
    }
}
