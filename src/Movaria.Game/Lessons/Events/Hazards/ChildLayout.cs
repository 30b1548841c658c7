using Movaria.Game.City.Props;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>A child with a ball at the right or the left kerb.</summary>
internal sealed class ChildLayout : EventLayout
{
    // The ball rolls this long before a car at the limit would arrive.
    private const float WarningSeconds = 3.4f;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var (lane, road) = (stop.Node.Lane, stop.Node.Lane.Road!);
        float warning = WarningSeconds * lane.SpeedLimit,
            width = road.KerbLeft + road.KerbRight;
        var kerb = point.AddChild("Kerb");
        kerb.Transform.LocalPosition = Vector3.UnitX * ((lane.Index + 0.5f) * road.Kind.LaneWidth + road.Kind.Margin);
        kerb.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2);
        DynamicLoadrixManager.Instance.ClearParkedCars(point.Transform.Position, 9);
        DynamicLoadrixManager.Instance.ClearParkedCars(kerb.Transform.ToWorld(Vector3.UnitZ * width), 9);

        AddArea(point, new RouteEventActiveArea(), Zone(width: 30, length: warning + 10, ahead: -warning / 2));
        point.Add(
            new RouteEventAvoidObject
            {
                RouteCollider = point.Add(Zone(width: 14, length: warning + 1, ahead: 0.5f - warning / 2)),
                MustAlign = true,
                SpawnPosition = kerb,
                SpawnOptions = [Play, PlayOpposite],
                Warning = Advice.Child,
            }
        );

        void Play(SceneObject scene) => scene.Add(new Scenario_ChildWithBall { RoadWidth = width });

        void PlayOpposite(SceneObject scene)
        {
            scene.Transform.LocalPosition = Vector3.UnitZ * width;
            scene.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
            Play(scene);
        }
    }
}
