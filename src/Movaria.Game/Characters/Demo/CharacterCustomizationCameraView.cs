/*
 * Points a camera at the body part that belongs to the current outfit category. A message on the
 * customization topic stores the category and looks up the character; Tab publishes the next
 * category on that same topic. Each late frame then places the camera from what was stored, and
 * leaves it alone while either is missing.
 */
using Movaria.Game.Characters.Catalogue;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.Characters.Demo;

/// <summary>Turns its camera to the part of the body that the chosen kind of clothes is worn on.</summary>
public sealed class CharacterCustomizationCameraView : Component
{
    private static readonly Dictionary<OutfitCategory, (Bone Target, float FieldOfView)> Aims = new()
    {
        [OutfitCategory.Shoes] = (Bone.LeftFoot, 9),
        [OutfitCategory.Hair] = (Bone.Head, 9),
        [OutfitCategory.Bottom] = (Bone.LeftShin, 17),
        [OutfitCategory.Top] = (Bone.Chest, 15),
        [OutfitCategory.Glove] = (Bone.LeftHand, 6),
        [OutfitCategory.Skin] = (Bone.Head, 7),
    };

    [Inject]
    private Devices _devices;

    [Inject]
    private CharacterCustomizationFinderManager _finder;

    private Viewpoint _camera = null!;
    private CharacterBuilder? _character;
    private OutfitCategory? _category;

    protected override void OnStarted()
    {
        _camera = Object.GetRequired<Viewpoint>();
        Listen(Topics.Customization.CHARACTER_OUTFIT_CATEGORY, category => (_category, _character) = (category, _finder.GetCharacterBuilder()));
    }

    protected override void OnFrame()
    {
        // Without a category, null + 1 stays null and gives 0; from 5, 6 % 6 starts again at 0. So
        // the keys of Aims must be the values 0 to 5.
        if (_devices.WasPressed(Key.Tab))
            Publish(Topics.Customization.CHARACTER_OUTFIT_CATEGORY, (OutfitCategory)((int)(_category + 1 ?? 0) % Aims.Count));
    }

    // After the character has moved.
    protected override void OnLateFrame()
    {
        if (_category is not { } category || _character.Alive is not { } character)
            return;

        var (target, fieldOfView) = Aims[category];
        if (character.PlaceOf(target) is not { } bone)
            return;

        // It keeps its distance.
        Transform.Position = bone with { Z = Transform.Position.Z };
        // A camera at Z 4 with the bone near 0 turns by 180, back towards the character.
        Transform.Angles = new Vector3(0, Transform.Position.Z > bone.Z ? 180 : 0, 0);
        _camera.FieldOfView = fieldOfView;
    }
}
