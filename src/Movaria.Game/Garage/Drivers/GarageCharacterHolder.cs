using Movaria.Game.Cars;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Garage.Showroom;
using Movaria.Rendering.Lighting;

namespace Movaria.Game.Garage.Drivers;

/// <summary>
/// The place of the driver beside the stand, with a seat. It shows the player's own character, or the one who comes with
/// the special car that stands there.
/// </summary>
public sealed class GarageCharacterHolder : Component
{
    /// <summary>From the middle of the stand: behind the car, on the right of the picture.</summary>
    private static readonly Vector3 Place = new(-4.6f, 0, -0.5f);

    [Inject]
    private CharacterCustomizeManager _customization;

    [Inject]
    private CharacterSpawnableReferences _spawnableReferences;

    private SceneObject? _comingCharacter;
    private string _lastSpawnedCharacterName = "";
    private bool _isInCharacterCustomize;

    /// <summary>Where a special driver waits: nearer to the car.</summary>
    public required Transform SpecialCharacter { get; init; }

    /// <summary>The turning stand of the car. The driver stays beside it, indoors and out.</summary>
    public required SceneObject Stand { get; init; }

    /// <summary>Turns him with his seat, so that the player sees all sides.</summary>
    public required Transform Turntable { get; init; }

    /// <summary>Where another character waits. He goes when the player chooses that very character.</summary>
    public required SceneObject Visitor { get; init; }

    /// <summary>Nobody stands beside the car while its sides are painted: he would hide them.</summary>
    public bool IsAway
    {
        set => (Object.Active, Visitor.Active) = (!value, !value && !IsVisitor(_lastSpawnedCharacterName));
    }

    /// <summary>None before the first one has come.</summary>
    public CharacterBuilder? CharacterInstance { get; private set; }

    /// <summary>Shows that character. Who stands there stays until the new one is dressed.</summary>
    public void SpawnCharacter(string characterName)
    {
        if (CharacterInstance.Alive?.CharacterName == characterName && !_comingCharacter.IsAlive)
        {
            // Listeners that wait for a new character go on with this one.
            Invoke(() => Publish(Topics.Customization.CHARACTER_SPAWNED), 0, realTime: true);
            return;
        }

        _comingCharacter.Alive?.Destroy();
        _lastSpawnedCharacterName = characterName;
        Load(characterName);
    }

    /// <summary>The driver who belongs to that car.</summary>
    public void SpawnCharacterByCar(string carName)
    {
        var look = _customization.GetCurrentCharactersCustomization();
        string name = CarsManager.Instance.IsCarSpecial(carName) ? look.SelectedSpecialCharacterName : look.SelectedCharacterName;
        _customization.CurrentCharacter = _spawnableReferences.GetGarageCharacterIndexByCharacterName(name);
        SpawnCharacter(name);
        Publish(Topics.Customization.NEW_CHARACTER_BOUGHT);
    }

    public void SpawnSpecialCharacter(string carName)
    {
        if (_spawnableReferences.GetCharacterBySpecialCarName(carName) is { Length: > 0 } character)
            SpawnCharacter(character);
    }

    internal static void Furnish(SceneObject place, SceneObject stand, SceneObject visitor)
    {
        place.Transform.LocalPosition = Place;
        var turntable = place.AddChild("Turntable");
        ShowroomScene.Show(turntable, "Seat", DriverSeat.Mesh());
        ShowroomScene.Show(place, "Shadow", GroundShadow.Round(0.62f));
        var beside = place.AddChild("Beside the car", at: Pose.At(new Vector3(0.5f, 0, -0.4f), new Vector3(0, Hall.BestCorner, 0)));
        place.Add(
            new GarageCharacterHolder
            {
                Stand = stand,
                Turntable = turntable.Transform,
                SpecialCharacter = beside.Transform,
                Visitor = visitor,
            }
        );
        var light = place.AddChild("Light", at: Pose.At(new Vector3(1.7f, 3.3f, 1.5f)));
        light.Transform.LookAt(place.Transform.Position + Vector3.UnitY);
        light.Add(
            new Lamp
            {
                Light = new LocalLight
                {
                    Colour = new(24, 22.5f, 21),
                    ConeAngle = 66,
                    Range = 8,
                },
            }
        );
        place.Add(new SpecialCarDrivers());
        GarageCharacterCamera.Furnish(place.AddChild("Camera"), turntable.Transform);
    }

    protected override void OnCreated()
    {
        Listen(Topics.CloudSave.CLOUD_DATA_LOADED, RespawnCharacters);
        Listen(Topics.Customization.SPAWN_CHARACTER, SpawnCharacter);
        Listen(Topics.Customization.SPAWN_SPECIAL_CHARACTER, SpawnSpecialCharacter);
        Listen(Topics.Customization.RESTORE_CHARACTER, index => SpawnCharacter(_spawnableReferences.GetCharacterNameByIndex(index)));
        Listen(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_OPENED, () => SetCustomizing(true));
        Listen(Topics.CharacterGarageAnimation.CHARACTER_CUSTOMIZE_MENU_CLOSED, () => SetCustomizing(false));
    }

    protected override void OnStarted() => SpawnCharacter(_customization.GetCurrentCharactersCustomization().CharacterName);

    // Vans and buses stand outside, on a wider stand, and their driver beside them.
    protected override void OnFrame()
    {
        if (Object.Parent == Stand.Parent)
            return;
        Object.SetParent(Stand.Parent, keepWorldPose: false);
        Transform.LocalPosition = Place * (Stand.GetInParents<GarageCarHolder>()!.IsOutside ? Hall.WideStandRadius / Hall.StandRadius : 1);
    }

    private bool IsVisitor(string characterName) => Visitor.Children.Any(visitor => visitor.Name == characterName);

    private void SetCustomizing(bool isCustomizing)
    {
        _isInCharacterCustomize = isCustomizing;
        PlaceSpecialCharacterIfNeeded(_lastSpawnedCharacterName);
    }

    private void RespawnCharacters() => StartRoutine(Respawn());

    private IEnumerator<Wait> Respawn()
    {
        CharacterInstance.Alive?.Object.Destroy();
        CharacterInstance = null;
        yield return Wait.NextFrame();
        SpawnCharacter(_customization.GetCurrentCharactersCustomization().CharacterName);
    }

    private void Load(string characterName)
    {
        var place = _comingCharacter = Turntable.Object.AddChild(characterName);
        var builder = place.Add(new CharacterBuilder { CharacterName = characterName });
        builder.Dressed += Show;
        place.Add(new CharacterGarageAnimator { Builder = builder });
        builder.TryInitialize(isInGarage: true);

        void Show()
        {
            builder.Dressed -= Show;
            CharacterInstance.Alive?.Object.DestroyNow();
            (CharacterInstance, _comingCharacter) = (builder, null);
            Visitor.Active = Object.Active && !IsVisitor(characterName);
            PlaceSpecialCharacterIfNeeded(characterName);
        }
    }

    /// <summary>In the dressing room a special driver takes the place of the others.</summary>
    private void PlaceSpecialCharacterIfNeeded(string characterName)
    {
        if (CharacterInstance.Alive is { } character && _spawnableReferences.IsSpecialCharacter(characterName))
            character.Object.SetParent(_isInCharacterCustomize ? Turntable.Object : SpecialCharacter.Object, keepWorldPose: false);
    }
}
