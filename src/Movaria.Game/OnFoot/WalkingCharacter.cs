using Movaria.Game.Characters;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.OnFoot;

/// <summary>
/// Somebody on foot: body and limbs, and the sound of the steps. Free ride adds what moves the player's own one; a session
/// adds what others send.
/// </summary>
public static class WalkingCharacter
{
    /// <param name="character">The name of one of the characters.</param>
    /// <param name="look">Another player's clothes; none for the saved ones.</param>
    public static void Furnish(SceneObject walker, string character, Dictionary<string, CustomizeData.MaterialData>? look)
    {
        (walker.Layer, walker.Tag) = (Layers.Character, Tag.Pedestrian);
        var builder = walker.Add(new CharacterBuilder { CharacterName = character });
        walker.Add(new WalkerFigure { Builder = builder });
        walker.Add(new FootstepSound());
        builder.TryInitialize();
        builder.InitializeOutfitController(look);
    }
}
