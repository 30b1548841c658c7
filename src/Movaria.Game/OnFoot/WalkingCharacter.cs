using Movaria.Game.Characters;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.OnFoot;

/// <summary>
/// Somebody on foot: capsule, body and limbs, the sound and the count of the steps. Free ride adds what moves the player's
/// own one; a session adds what others send.
/// </summary>
public static class WalkingCharacter
{
    /// <param name="character">The name of one of the characters.</param>
    /// <param name="look">Another player's clothes; none for the saved ones.</param>
    public static void Furnish(SceneObject walker, string character, Dictionary<string, CustomizeData.MaterialData>? look)
    {
        (walker.Layer, walker.Tag) = (Layers.Character, Tag.Pedestrian);
        walker.Add(new CharacterCapsule());
        var builder = walker.Add(new CharacterBuilder { CharacterName = character });
        walker.Add(new WalkerFigure { Builder = builder });
        walker.Add(new FootstepSound());
        walker.Add(new WalkCounter());
        builder.TryInitialize();
        builder.InitializeOutfitController(look);
    }
}
