/*
 * Drives a fast car through a fence and then over loose panels, and checks that it stays within
 * 0.3 m of the road. The constructor empties the map of traffic first, so nothing else gets in the
 * way. HighestOnTheWay does both drives and LayAcross prepares the second.
 */
using Movaria.City.Drawing;
using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;

namespace Movaria.Game.Tests.City;

public sealed class FenceTests : IDisposable
{
    private readonly StartedGame _game = new(new FreeRideOpening { Map = SceneNames.OUTSIDE_GERMANY });

    public FenceTests()
    {
        CityMap.Instance.Traffic.Options.VehicleCount = 0;
        TrafficManager.Instance.ClearTrafficOnArea(Vector3.Zero, 10000);
    }

    public void Dispose()
    {
        _game.Dispose();
        // Complaints are read after the game has ended, so those raised while it shuts down fail
        // the test too.
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void AFastCarStaysOnTheGroundWhenItBreaksAFenceOrRunsOverItsPanels()
    {
        var map = CityMap.Instance;
        var fence = map.Scene.Props.First(IsFence);
        var (lane, along, _) = map.Network.Index.Nearest(fence.Home.Translation, 12)!.Value;
        var (road, ahead) = (lane.Curve.At(along), lane.Curve.DirectionAt(along));

        Assert.InRange(HighestOnTheWay(road - ahead * 10, fence.Home.Translation), 0, .3f);
        // Shows that the fence was really hit; a car that missed it would pass the height check as
        // well.
        Assert.NotEqual(fence.Home, fence.Shown.Transform);

        DynamicLoadrixManager.Instance.PutEverythingBack();
        map.Player!.Teleport(Pose.Facing(road, ahead));
        _game.Host.StepFor(.5f);
        LayAcross(road + ahead * 12, ahead);
        Assert.InRange(HighestOnTheWay(road, road + ahead), 0, .3f);
    }

    private static bool IsFence(PlacedProp prop) => prop.Model == "Fence";

    /// <summary>Eight panels one behind the other, every other one on top of its neighbours.</summary>
    private void LayAcross(Vector3 place, Vector3 ahead)
    {
        var right = Vector3.Cross(ahead, Vector3.UnitY);
        // Made into a list before the loop, so hitting and moving panels can't change which ones
        // are picked.
        var panels = _game.Host.World.FindAll<DynamicObject>().Where(body => body.Prop is { } prop && IsFence(prop)).Take(8).ToList();
        Assert.Equal(8, panels.Count);
        foreach (var (i, panel) in panels.Index())
        {
            panel.Hit();
            // Heights alternate between 0.10 and 0.26 m. At 1.1 m apart, the eight panels cover
            // 7.7 m from first middle to last.
            var middle = place + ahead * (1.1f * i) + Vector3.UnitY * (.1f + .16f * (i % 2));
            panel.Transform.Pose = Pose.Along(middle - right * 1.7f, right, ahead);
        }
    }

    /// <summary>In metres above the ground, at 100 km/h.</summary>
    private float HighestOnTheWay(Vector3 from, Vector3 towards)
    {
        var car = CityMap.Instance.Player!;
        car.Teleport(Pose.Facing(from + Vector3.UnitY, towards - from), 28);
        float highest = 0;
        for (int i = 0; i < 60; i++)
        {
            _game.Host.StepFor(.02f);
            // The ray starts 1 m above the car and sees only roads, so a panel under the wheels
            // counts as height and not as ground.
            Assert.True(
                _game.Host.Get<PhysicsModule>().RayCast(car.Transform.Position + Vector3.UnitY, -Vector3.UnitY, 10, Layers.Roads, out var ground)
            );
            highest = MathF.Max(highest, car.Transform.Position.Y - ground.Point.Y);
        }

        return highest;
    }
}
