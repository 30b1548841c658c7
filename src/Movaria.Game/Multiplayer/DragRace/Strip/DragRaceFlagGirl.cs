using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Core;
using Movaria.Modelling;
using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Rig;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>Starts the player's races with a flag, at whichever strip he is. One for each map; others don't see her.</summary>
internal sealed class DragRaceFlagGirl : Component
{
    [Inject]
    private Figures _figures;

    private SceneObject _figure = null!,
        _flag = null!;
    private CharacterBuilder _builder = null!;
    private Animator? _animator;
    private bool _isWanted;

    protected override void OnCreated()
    {
        _figure = Object.AddChild("Figure");
        _builder = _figure.Add(new CharacterBuilder { CharacterName = CharacterSpawnableReferences.RaceDriver });
        _flag = _figure.AddChild("Flag");
        _flag.Add(new MeshView { Mesh = Flag() });
        _builder.TryInitialize();
        _builder.InitializeOutfitController(null);
        TakeFlag().Forget();

        Listen(Topics.DragRace.DRAG_RACE_PLACE_FLAG_GIRL, OnFlagGirlPlace);
        Listen(Topics.DragRace.COUNTDOWN, StartFlagAnimation, digit => digit == 3);
        Listen(Topics.DragRace.DRAG_RACE_DONE, OnRaceFinished);
        Listen(Topics.DragRace.DRAG_EXIT_MINIGAME, HideFlagGirl);
        Listen(Topics.DragRace.OPPONENT_DISCONNECTED, HideFlagGirl);
        Listen(Topics.DragRace.TIME_IS_UP, HideFlagGirl);
    }

    protected override void OnLateFrame()
    {
        if (_animator is null || !_figure.Active)
            return;

        _builder.Animate(_animator);
        if (_builder.PlaceOf(Bone.RightHand) is not { } hand || _builder.PlaceOf(Bone.RightForeArm) is not { } elbow)
            return;

        // The staff goes on where the arm ends.
        var along = Vector3.Normalize(hand - elbow);
        _flag.Transform.Pose = Pose.Along(hand + along * 0.08f, Vector3.Cross(along, _figure.Transform.Forward), along);
    }

    private async Task TakeFlag()
    {
        // She is dressed at once, and only then out of sight: nobody has to wait for her later.
        bool isReady = await Wait.Until(() => _builder.IsSpawnComplete, atMost: 60, UntilDestroyed);
        if (IsDestroyed)
            return;

        if (isReady && _builder.Model is { } model)
            _animator = new Animator(await _figures.ActsOf(model, _builder.Character.Figure.Body));
        else
            Log.Warning("DragRaceFlagGirl animator is not assigned. Assign the animator reference in the inspector.");
        _figure.Active = _isWanted;
    }

    private void OnFlagGirlPlace(Pose place)
    {
        _figure.Transform.Pose = place;
        SetGirlVisible(true);
        _animator?.Play(Repertoire.Standing);
    }

    private void StartFlagAnimation(int countdown) => _animator?.CrossFade(Repertoire.RaceStart, 0.2f);

    private void OnRaceFinished(DragRaceResults result) => HideFlagGirl();

    private void HideFlagGirl() => SetGirlVisible(false);

    private void SetGirlVisible(bool visible) => _figure.Active = _isWanted = visible;

    private static MeshData Flag()
    {
        const float Staff = 0.75f,
            Square = 0.11f;
        const int Columns = 6,
            Rows = 4;
        const string Metal = "PaintedMetal";
        var mesh = new MeshBuilder { Tint = new Vector3(0.3f) };
        mesh.Tube(Metal, new Vector3(0, -0.15f, 0), new Vector3(0, Staff, 0), 0.012f, 0.01f, sides: 6);
        for (int column = 0; column < Columns; column++)
        for (int row = 0; row < Rows; row++)
        {
            mesh.Tint = new Vector3((column + row) % 2 == 0 ? 0.02f : 0.85f);
            Vector3 At(int x, int y) => new(0, Staff - y * Square, x * Square);
            var (a, b, c, d) = (At(column, row), At(column + 1, row), At(column + 1, row + 1), At(column, row + 1));
            mesh.Quad(Metal, a, b, c, d);
            mesh.Quad(Metal, d, c, b, a);
        }

        return mesh.Mesh;
    }
}
