using Movaria.Game.City.Props;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>A child with a ball at the right or the left kerb.</summary>
internal sealed class ChildLayout : EventLayout
{
    // From the kick until the child is in the player's lane, from the farther kerb of a wide street.
    private const float WarningSeconds = 5;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var (lane, road) = (stop.Node.Lane, stop.Node.Lane.Road!);
        float warning = WarningSeconds * lane.SpeedLimit,
            width = road.KerbLeft + road.KerbRight;
        var kerb = point.AddChild("Kerb");
        float toLane = (lane.Index + 0.5f) * road.Kind.LaneWidth + road.Kind.Margin;
        kerb.Transform.LocalPosition = Vector3.UnitX * toLane;
        kerb.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2);
        DynamicLoadrixManager.Instance.ClearParkedCars(point.Transform.Position, 9);
        DynamicLoadrixManager.Instance.ClearParkedCars(kerb.Transform.ToWorld(Vector3.UnitZ * width), 9);

        point.Add(
            new RouteEventAvoidObject
            {
                Stretch = stop.Stretch(warning, after: 5),
                MustAlign = true,
                SpawnPosition = kerb,
                SpawnOptions = [Play, PlayOpposite],
                Warning = Advice.Child,
            }
        );

        void Play(SceneObject scene) => scene.Add(new Scenario_ChildWithBall { RoadWidth = width, ToLane = toLane });

        void PlayOpposite(SceneObject scene)
        {
            scene.Transform.LocalPosition = Vector3.UnitZ * width;
            scene.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
            scene.Add(new Scenario_ChildWithBall { RoadWidth = width, ToLane = width - toLane });
        }
    }
}
