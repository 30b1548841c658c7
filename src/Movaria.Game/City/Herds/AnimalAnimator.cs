using Movaria.Game.Core;
using Movaria.People.Animals;
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.City.Herds;

/// <summary>Moves the legs, head and tail of an animal. While it is off the animal keeps its posture.</summary>
public sealed class AnimalAnimator : Component
{
    private const int idleStates = 4;

    private const float DrawDistance = 260,
        SecondsToBlend = 0.5f;

    private static readonly Vector2 idleStateDuration = new(5, 15);

    [Inject]
    private Renderer _renderer;
    private readonly RigPose _pose = new();
    private readonly Posture _posture = new();
    private DrawnObject _shown = null!;
    private Clip _idle = null!,
        _idleBefore = null!;
    private float _sinceIdle,
        _stepped,
        _stood,
        _moves;

    public required AnimalModel Model { get; init; }

    public required Model Look { private get; init; }

    /// <summary>In m/s, over the ground.</summary>
    public float Speed { get; set; }

    /// <summary>Against others of its kind.</summary>
    public float Size { get; init; } = 1;

    /// <summary>Has it do one thing for as long as it stands.</summary>
    public int? OnlyIdle { get; init; }

    /// <summary>So that the animals of a herd don't walk in step.</summary>
    public void BeginAnywhere() => _stepped = Random.Shared.NextSingle() * Model.Walk.Length;

    /// <summary>Shows it where its object is, also while its legs rest.</summary>
    public void Place() => _shown.Transform = Matrix4x4.CreateScale(Size) * Transform.Matrix;

    protected override void OnCreated()
    {
        _shown = _renderer.Add(Look, Transform.Matrix, Random.Shared.NextSingle());
        Place();
        _shown.DrawDistance = DrawDistance;
        _stood = Random.Shared.NextSingle() * 12;
        _idle = _idleBefore = Model.Idles[OnlyIdle ?? 0];
        StartRoutine(ChangeIdles());
    }

    protected override void OnStarted() => Pose(0);

    protected override void OnLateFrame() => Pose(Time.Delta);

    protected override void OnDestroyed() => _shown.Remove();

    private IEnumerator<Wait> ChangeIdles()
    {
        while (this.IsAlive)
        {
            (_idleBefore, _idle, _sinceIdle) = (_idle, Model.Idles[OnlyIdle ?? Random.Shared.Next(idleStates)], 0);
            yield return Wait.Seconds(float.Lerp(idleStateDuration.X, idleStateDuration.Y, Random.Shared.NextSingle()));
        }
    }

    private void Pose(float seconds)
    {
        (_stood, _sinceIdle) = (_stood + seconds, _sinceIdle + seconds);
        _moves += (Math.Clamp(Speed / 0.5f, 0, 1) - _moves) * Lag.Share(seconds, 0.25f);
        // It walks until its steps get too hasty.
        var gait = Speed > 1.2f * Model.Run.Speed ? Model.Run : Model.Walk;
        _stepped += seconds * Speed / gait.Speed;

        _idleBefore.Sample(_stood, _pose);
        _idle.Sample(_stood, _pose, Rendering.Easing.Smooth(MathF.Min(1, _sinceIdle / SecondsToBlend / 3)));
        if (_moves > 0.01f)
            gait.Sample(_stepped, _pose, _moves);
        _posture.Solve(Model.Skeleton, _pose, AnimalModel.Joints);
        _posture.WriteMatrices(Model.Skeleton, _shown.Joints(AnimalModel.Joints), AnimalModel.Joints);
    }
}
