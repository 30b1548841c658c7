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

/// <summary>Hides what houses hide. What is out of view isn't hidden, since mirrors may show it.</summary>
internal sealed class MultiplayerCarsCulling : Component
{
    /// <summary>Of a sphere that holds any car.</summary>
    private const float Reach = 3.5f;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private PhysicsModule _physics;

    [Inject]
    private Display _display;

    private readonly List<ICullable> _all = [];
    private MultiplayerOcclusionRaycastsHandler _rays = null!;

    protected override void OnCreated() => _rays = new MultiplayerOcclusionRaycastsHandler(_physics);

    protected override void OnFrame()
    {
        if (_cameras.CurrentCamera.Alive is not { } camera)
            return;

        _all.Clear();
        foreach (var one in World.FindAll(into: _all))
            one.IsCulled =
                one.Box is var (low, high)
                && IsInView(camera, one.Transform.Position)
                && _rays.IsHidden(camera.Transform.Position, one.Transform, low, high);
    }

    private bool IsInView(Viewpoint camera, Vector3 place)
    {
        var way = place - camera.Transform.Position;
        float depth = Vector3.Dot(way, camera.Transform.Forward) + Reach,
            up = depth * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)) + Reach,
            aside = (up - Reach) * _display.Size.Width / Math.Max(1, _display.Size.Height) + Reach;
        return depth > 0 && MathF.Abs(Vector3.Dot(way, camera.Transform.Right)) < aside && MathF.Abs(Vector3.Dot(way, camera.Transform.Up)) < up;
    }
}
