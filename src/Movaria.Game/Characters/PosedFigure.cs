using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.Characters;

/// <summary>A character that keeps one posture, to be looked at.</summary>
public sealed class PosedFigure : Component
{
    [Inject]
    private Figures _figures;
    private readonly RigPose _pose = new();
    private CharacterBuilder _builder = null!;

    public bool IsSeated { get; init; }
    public required string Name { get; init; }

    /// <summary>None for the saved one.</summary>
    public Dictionary<string, CustomizeData.MaterialData>? Look { get; init; }
    public bool IsReady => _builder.IsSpawnComplete;

    protected override void OnCreated()
    {
        _builder = Object.Add(new CharacterBuilder { CharacterName = Name });
        _builder.TryInitialize();
        _builder.InitializeOutfitController(Look);
        TakePose().Forget();
    }

    private async Task TakePose()
    {
        if (!await Wait.Until(() => IsReady, atMost: 30, UntilDestroyed) || _builder.Model is not { } model)
            return;
        (await _figures.ActsOf(model, _builder.Character.Figure.Body))[IsSeated ? Repertoire.Sitting : Repertoire.Standing].Sample(0, _pose);
        _builder.Apply(_pose);
    }
}
