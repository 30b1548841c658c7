using Movaria.City.Props;
using Movaria.Game.Audio;
using Movaria.Game.States;
using Movaria.Rendering.Meshes;
using Movaria.Sound.Spatial;

namespace Movaria.Game.City.Ambient;

/// <summary>Greets a new player: comes down the street towards the place where he starts, twice, and is gone.</summary>
public sealed class HelicopterBehaviour : Component
{
    private const int DO_NOT_APPEAR_AFTER_X_LEVEL = 3;
    private const int CastsAFrame = 4;
    private const float LoopSeconds = 110,
        Across = 500,
        Along = 520,
        Lowest = 42,
        Clearance = 22,
        DrawDistance = 750;

    [Inject]
    private PhysicsModule _physics;
    private readonly float[] _heights = new float[240];
    private Pose _start;
    private float _flown;
    private int _loops;
    private bool _hasStarted;

    public void OnEndLoopReached() => Object.Active = ++_loops < 2;

    protected override void OnCreated()
    {
        Enabled = false;
        Listen(Topics.Loading.LOADING_COMPLETE, TakeOff);
    }

    protected override void OnFrame()
    {
        _flown += Time.Delta / LoopSeconds;
        // Each loop ends at its far side, out of sight.
        if (_flown >= _loops + 1)
            OnEndLoopReached();

        Transform.Position = At(_flown);
        Transform.LookAt(At(_flown + .004f) with { Y = Transform.Position.Y - 2 });
    }

    private void TakeOff()
    {
        if (_hasStarted || LevelManager.InstanceOrNull is not { } level || level.PlayerCar.Alive is not { } car)
            return;
        if (level.GameStateConfiguration.Mission > DO_NOT_APPEAR_AFTER_X_LEVEL)
            return;

        (_start, _hasStarted) = (car.Transform.Pose, true);
        StartRoutine(PlanAndFly());
    }

    private IEnumerator<Wait> PlanAndFly()
    {
        // All at once the casts would stop the level's first picture for a fifth of a second.
        for (int i = 0; i < _heights.Length; i++)
        {
            ClearRoofAt(i);
            if (i % CastsAFrame == 0)
                yield return Wait.NextFrame();
        }

        (_flown, Enabled) = (.39f, true);
        Part("Cabin", AmbientModels.Helicopter(), Vector3.Zero);
        Part("Rotor", AmbientModels.Rotor(), new Vector3(0, 1.75f, 0)).Add(new RotateObject { Axis = RotateObject.AxisToRotate.Up, Speed = 1300 });
        AudioManager.InstanceOrNull?.Play(AudioElementID.Helicopter, Object.Add(new Voice { Curve = DistanceCurve.Landmark }), new() { Loop = true });
    }

    private SceneObject Part(string name, MeshData mesh, Vector3 place)
    {
        var part = Object.AddChild(name);
        part.Transform.LocalPosition = place;
        part.Add(new MeshView { Mesh = mesh }).Drawn.DrawDistance = DrawDistance;
        return part;
    }

    /// <summary>Over every roof on the way, climbing early and sinking late.</summary>
    private void ClearRoofAt(int i)
    {
        var ground = OverGround(i / (float)_heights.Length) with { Y = 400 };
        float roof = _physics.SphereCast(ground, 12, -Vector3.UnitY, 400, Layers.Default | Layers.Roads, out var hit) ? hit.Point.Y : 0;
        for (int j = 0; j < _heights.Length; j++)
        {
            int apart = Math.Min(Math.Abs(i - j), _heights.Length - Math.Abs(i - j));
            _heights[j] = MathF.Max(_heights[j], MathF.Max(Lowest, roof + Clearance - apart * apart * .25f));
        }
    }

    private Vector3 At(float share)
    {
        float at = share % 1 * _heights.Length;
        return OverGround(share) with { Y = float.Lerp(_heights[(int)at], _heights[((int)at + 1) % _heights.Length], at % 1) };
    }

    /// <summary>An oval that touches the start after half a loop, against the way the car looks.</summary>
    private Vector3 OverGround(float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return _start.Position + Vector3.Transform(new Vector3((1 + cos) * Across, 0, sin * Along), _start.Rotation);
    }
}
