using Movaria.Game.Characters.Catalogue;
using Movaria.People;
using Movaria.People.Animation.Acts;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Characters;

/// <summary>
/// One of the player's characters in the world: in the garage, at the wheel, on the street. This part dresses the body and
/// shows it; what it wears is up to its <see cref="OutfitController"/>, and how it moves to whoever poses it.
/// </summary>
public sealed partial class CharacterBuilder : Placed
{
    [Inject]
    private Renderer _renderer;

    [Inject]
    private Figures _figures;

    [Inject]
    private CharacterCustomizeManager _customization;

    [Inject]
    private PictureModule _picture;

    private DrawnCharacter? _drawn;
    private RigPose? _pose;
    private bool _isInitialized,
        _isDressing;

    public enum CharacterType
    {
        MALE,
        FEMALE,
    }

    /// <summary>Raised whenever other clothes are on, in the same frame.</summary>
    public event Action? Dressed;

    /// <summary>Its name in the catalogue.</summary>
    public string CharacterName { get; set; } = CharacterSpawnableReferences.Male;

    /// <summary>As <see cref="DrawnObject.Tolerance"/>.</summary>
    public float Tolerance { get; init; } = 1;

    /// <summary>The first clothes are on.</summary>
    public bool IsSpawnComplete { get; private set; }

    public OutfitController OutfitController => field.Alive ?? (field = Object.AddChild("OutfitController").Add(new OutfitController()));

    /// <summary>None before the first clothes are on.</summary>
    public CharacterModel? Model { get; private set; }

    public Posture? Posture => _drawn?.Posture;

    /// <summary>Where a joint is in the world; null before the first clothes are on.</summary>
    public Vector3? PlaceOf(Bone bone) => _drawn is null ? null : Transform.Pose.ToWorld(_drawn.Posture.Joints[(int)bone] * Model!.Size);

    public CharacterType Type => Character.Figure.Body == People.Figure.BodyType.Female ? CharacterType.FEMALE : CharacterType.MALE;

    internal OutfitData Character => _customization.GetCharacter(CharacterName);

    /// <summary>Wakes it up; only the first call counts.</summary>
    /// <param name="isInGarage">There the dressing room may change it.</param>
    public void TryInitialize(bool isInGarage = false)
    {
        if (_isInitialized)
            return;

        _isInitialized = true;
        if (!isInGarage)
            return;

        _customization.RegisterCharacterBuilder(this);
        ListenToDressingRoom();
        InitializeOutfitController(null);
    }

    /// <summary>In the player's own saved look.</summary>
    public void OnSpawnedLocal() => InitializeOutfitController(null);

    /// <param name="materialData">Another player's look: outfits with their colours. None for the saved one.</param>
    public void InitializeOutfitController(Dictionary<string, CustomizeData.MaterialData>? materialData)
    {
        if (_isDressing)
            return;

        _isDressing = true;
        OutfitController.Initialize(this, materialData ?? _customization.GetCustomizeDictionary(CharacterName));
        AnnounceSpawn().Forget();
    }

    /// <summary>Call it when somebody is about to try on other clothes.</summary>
    public Task PrepareTryOns() => _figures.FitAhead(LookOf(OutfitController.Worn));

    /// <summary>As it is dressed now, for whoever needs its meshes: those of <see cref="Model"/> are on the GPU only.</summary>
    /// <returns>Null in a run without a cache.</returns>
    public Task<CharacterModel?> MakeCopy() => _figures.Get(LookOf(OutfitController.Worn), isTryOn: false);

    /// <summary>Shows a posture until the next one.</summary>
    /// <param name="pose">Kept, for who changes clothes within it.</param>
    public void Apply(RigPose pose) => _drawn?.Apply(_pose = pose);

    /// <summary>Goes on with what it does. While something covers the world, nobody sees its posture, so that stays as it is.</summary>
    public void Animate(Animator animator)
    {
        animator.Advance(Time.Delta);
        if (_picture.Covered.Any)
            return;
        var pose = _pose ?? new RigPose();
        animator.Sample(pose);
        Apply(pose);
    }

    /// <summary>For a camera that is in it: neck, head and face shrink to a point inside the collar, until the next posture.</summary>
    public void HideHead()
    {
        const float Tiny = 1e-3f;
        if (_drawn is null)
            return;

        var rows = _drawn.Object.Joints(Bones.Count);
        var collar = _drawn.Posture.Joints[(int)Bone.Neck];
        for (var bone = Bone.Neck; bone <= Bone.RightSmile; bone = bone == Bone.Head ? Bone.Jaw : bone + 1)
        {
            for (int axis = 0; axis < 3; axis++)
                rows[(int)bone * 3 + axis] = (rows[(int)bone * 3 + axis] * Tiny) with { W = collar[axis] };
        }
    }

    /// <summary>Changes into other clothes. The old ones stay on until the new ones are ready, and if those fail.</summary>
    internal async Task Wear(IReadOnlyList<(OutfitDatasheet Outfit, CustomizeData.MaterialData Colors)> outfits, bool isTryOn)
    {
        try
        {
            // Colours may have changed while it was made.
            if (await _figures.Get(LookOf(outfits), isTryOn) is { } model && !IsDestroyed)
            {
                Show(model with { Dyes = _figures.DyesOf(LookOf(outfits)) });
                // What has been tried on is shown again and again; all else stays on the GPU as long as it is worn.
                if (!isTryOn)
                    model.DropGeometry();
            }
        }
        catch (Exception error)
        {
            Log.Error(error, $"Failed to load outfit piece {string.Join(", ", outfits.Select(worn => worn.Outfit.Name))}: {error.Message}");
            return;
        }

        if (!IsDestroyed)
            Dressed?.Invoke();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _drawn?.Object.Visible = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _drawn?.Object.Visible = false;
    }

    protected override void OnDestroyed()
    {
        _drawn?.Remove();
        _drawn = null;
        _customization.UnregisterCharacterBuilder(this);
    }

    protected override void OnMoved() => _drawn?.Place = Transform.Matrix;

    private void Show(CharacterModel model)
    {
        var before = _drawn;
        (Model, _drawn) = (model, Draw(model));
        _drawn.Object.Visible = ActiveAndEnabled;
        before?.Remove();
    }

    private DrawnCharacter Draw(CharacterModel model)
    {
        CharacterMaterials.Define(_renderer);
        var drawn = new DrawnCharacter(_renderer, model, Transform.Matrix);
        drawn.Object.Tolerance = Tolerance;
        if (_pose is not null)
            drawn.Apply(_pose);
        return drawn;
    }

    private async Task AnnounceSpawn()
    {
        // The news comes in a later frame even if everything is in memory already, so that callers can rely on it.
        await Wait.NextFrame(UntilDestroyed);
        try
        {
            await OutfitController.WaitForInitialEquipAsync();
        }
        catch (Exception error)
        {
            Log.Error(error, $"Character spawn failed before completion: {error.Message}");
            return;
        }

        if (IsDestroyed)
            return;
        IsSpawnComplete = true;
        Publish(Topics.Customization.CHARACTER_SPAWNED);
    }
}
