using Movaria.Engine.Playing;

namespace Movaria.Game.Characters.Demo;

/// <summary>
/// Starts in the scene with both characters. The keys 1 to 4 change the scene, Tab looks at the next part of the body,
/// 0 takes all clothes off and 9 puts them on again, P writes the pictures of all that the character can wear into the
/// save folder.
/// </summary>
public sealed class CharacterScenesOpening : Opening
{
    public override Task Open(GameHost game) => game.World.LoadScene(CharacterScenes.Gender);
}
