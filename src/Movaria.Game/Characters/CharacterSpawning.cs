using Movaria.Game.Cameras.Rig;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Saving;
using static Movaria.Game.Characters.CharacterCustomizerSaveData;

namespace Movaria.Game.Characters;

/// <summary>Puts one of the player's two characters at its place in a scene, and turns the scene's camera to it.</summary>
public sealed class CharacterSpawning : Component
{
    [Inject]
    private PersistentDataManager _saves;

    public enum SpawnType
    {
        /// <summary>As the saved configuration says; nobody without one.</summary>
        DATA_DRIVEN,
        MALE,
        FEMALE,
    }

    public SpawnType Type { get; init; }

    /// <summary>The object of the camera that follows the character; a scene may lack it.</summary>
    public string CameraName { get; init; } = "Climbing Camera State Driven";

    /// <summary>The object that this camera follows and looks at. Without it the camera is left alone.</summary>
    public string CameraTargetName { get; init; } = "Camera Track Pos";

    protected override void OnCreated()
    {
        var gender = Type switch
        {
            SpawnType.MALE => Gender.MALE,
            SpawnType.FEMALE => Gender.FEMALE,
            _ => _saves.GetData<CharacterCustomizationData>().CurrentConfiguration?.CurrentGender ?? Gender.NOT_SET,
        };
        if (gender == Gender.NOT_SET)
            return;

        string name = gender == Gender.FEMALE ? CharacterSpawnableReferences.Female : CharacterSpawnableReferences.Male;
        var character = World.Create(name, at: Transform.Pose);
        character.Add(new PosedFigure { Name = name });
        if (World.FindObject(CameraName)?.Get<VirtualCamera>() is { } camera && World.FindObject(CameraTargetName) is { } target)
            camera.Follow = camera.LookAt = target.Transform;
    }
}
