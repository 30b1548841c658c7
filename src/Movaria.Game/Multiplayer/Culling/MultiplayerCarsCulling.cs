using Movaria.Engine.Bodies;
using Movaria.Engine.Window;
using Movaria.Game.Cameras;

namespace Movaria.Game.Multiplayer.Culling;

/// <summary>Another player's car or character, which needn't be drawn behind a house.</summary>
internal interface ICullable : IComponent
{
    Transform Transform { get; }

    /// <summary>What it takes up, from its own place; null before it has come.</summary>
    (Vector3 Low, Vector3 High)? Box { get; }

    bool IsCulled { get; set; }
}

/// <summary>
/// Hides what houses hide: of eight rays from the camera to the corners of a car, at most one may get there. What is out of
/// view isn't hidden, since mirrors may show it.
/// </summary>
internal sealed class MultiplayerCarsCulling : Component
{
    private const int Corners = 8,
        MostFree = 1;

    /// <summary>Of a sphere that holds any car.</summary>
    private const float Reach = 3.5f;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private PhysicsModule _physics;

    [Inject]
    private Display _display;

    private readonly List<ICullable> _all = [];

    protected override void OnFrame()
    {
        if (_cameras.CurrentCamera.Alive is not { } camera)
            return;

        _all.Clear();
        foreach (var one in World.FindAll(into: _all))
            one.IsCulled =
                one.Box is var (low, high)
                && IsInView(camera, one.Transform.Position)
                && IsHidden(camera.Transform.Position, one.Transform, low, high);
    }

    private bool IsInView(Viewpoint camera, Vector3 place)
    {
        var way = place - camera.Transform.Position;
        float depth = Vector3.Dot(way, camera.Transform.Forward) + Reach,
            up = depth * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)) + Reach,
            aside = (up - Reach) * _display.Size.Width / Math.Max(1, _display.Size.Height) + Reach;
        return depth > 0 && MathF.Abs(Vector3.Dot(way, camera.Transform.Right)) < aside && MathF.Abs(Vector3.Dot(way, camera.Transform.Up)) < up;
    }

    /// <summary>A car in the open is found so after two rays.</summary>
    private bool IsHidden(Vector3 eye, Transform place, Vector3 low, Vector3 high)
    {
        int free = 0;
        for (int corner = 0; corner < Corners && free <= MostFree; corner++)
        {
            var at = place.ToWorld(
                new Vector3((corner & 1) == 0 ? low.X : high.X, (corner & 2) == 0 ? high.Y : low.Y, (corner & 4) == 0 ? low.Z : high.Z)
            );
            float distance = Vector3.Distance(eye, at);
            if (distance < 0.01f || !_physics.RayCast(eye, (at - eye) / distance, distance, Layers.Default, out _))
                free++;
        }

        return free <= MostFree;
    }
}
