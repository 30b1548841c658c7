using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.Characters;

/// <summary>A character that keeps one posture, to be looked at, or stands there busy with something.</summary>
public sealed class PosedFigure : Component
{
    [Inject]
    private Figures _figures;
    private CharacterBuilder _builder = null!;
    private Animator? _animator;

    public bool IsSeated { get; init; }
    public required string Name { get; init; }

    /// <summary>None for the saved one.</summary>
    public Dictionary<string, CustomizeData.MaterialData>? Look { get; init; }

    /// <summary>What the hands are busy with, as a layer of <see cref="Animator"/>; 0 for a still posture.</summary>
    public int Gesture { get; init; }

    public bool IsReady => _builder.IsSpawnComplete;

    protected override void OnCreated()
    {
        _builder = Object.Add(new CharacterBuilder { CharacterName = Name });
        _builder.TryInitialize();
        _builder.InitializeOutfitController(Look);
        TakePose().Forget();
    }

    protected override void OnLateFrame()
    {
        if (_animator is not null)
            _builder.Animate(_animator);
    }

    private async Task TakePose()
    {
        if (!await Wait.Until(() => IsReady, atMost: 30, UntilDestroyed) || _builder.Model is not { } model)
            return;
        var acts = await _figures.ActsOf(model, _builder.Character.Figure.Body);
        string posture = IsSeated ? Repertoire.Sitting : Repertoire.Standing;
        var pose = new RigPose();
        acts[posture].Sample(0, pose);
        _builder.Apply(pose);
        if (Gesture == 0)
            return;

        _animator = new Animator(acts);
        _animator.Play(posture);
        _animator.SetLayerWeight(Gesture, 1);
    }
}
