using Movaria.Game.Characters;
using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Limbs;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.OnFoot.Movement;

/// <summary>Moves the limbs of somebody on foot: steps that keep pace with the ground, on kerbs and slopes too, and emotes.</summary>
public sealed class WalkerFigure : Component
{
    /// <summary>Feet find their ground up to here above and below the figure.</summary>
    private const float Reach = 0.5f;

    [Inject]
    private Figures _figures;

    [Inject]
    private PhysicsModule _physics;

    private readonly RigPose _pose = new();
    private readonly Posture _posture = new();
    private readonly Footing _footing = new();
    private Func<Vector3, float> _heightAt = null!;
    private Animator? _animator;

    public required CharacterBuilder Builder { get; init; }

    /// <summary>Over the ground, in m/s.</summary>
    public float Speed { get; set; }

    public bool Grounded { get; set; } = true;

    /// <summary>Height of each sole over the ground it is for; none before the body has come.</summary>
    public Posture? Posture => _animator is null ? null : _posture;

    /// <summary>What he does just now; none before the body has come.</summary>
    public string? Act => _animator?.Act;

    /// <summary>Shows an emote, until it ends or he walks on.</summary>
    public void Trigger(string act) => _animator?.CrossFade(act, 0.2f);

    public void Jump() => _animator?.CrossFade(Repertoire.Jump, 0.16f);

    protected override void OnCreated()
    {
        _heightAt = HeightAt;
        Builder.Dressed += Wake;
    }

    protected override void OnEnabled() => _footing.Reset();

    protected override void OnLateFrame()
    {
        if (_animator is null || Builder.Model is not { } model)
            return;

        (_animator.Speed, _animator.Grounded) = (Speed / model.Size, Grounded);
        _animator.Advance(Time.Delta);
        _animator.Sample(_pose);
        if (Grounded && Time.Delta > 0)
            _footing.Fit(model.Skeleton, _pose, _posture, Matrix4x4.CreateScale(model.Size) * Transform.Matrix, _heightAt, Time.Delta);
        Builder.Apply(_pose);
    }

    private float HeightAt(Vector3 place)
    {
        var from = place with { Y = Transform.Position.Y + Reach };
        return _physics.RayCast(from, -Vector3.UnitY, 2 * Reach, CharacterCapsule.Solids, out var ground) ? ground.Point.Y : Transform.Position.Y;
    }

    private void Wake()
    {
        Builder.Dressed -= Wake;
        Load().Forget();
    }

    private async Task Load()
    {
        if (Builder.Model is { } model)
            _animator = new Animator(await _figures.ActsOf(model, Builder.Character.Figure.Body));
    }
}
