/*
 * Tells FloatingUIBase where the plate floats, and that names and new emojis appear only on foot.
 */
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>Over a player on foot.</summary>
internal sealed class CharacterFloatingUI(NetworkCharacter character) : FloatingUIBase(character)
{
    private const float OverTheHead = 2.05f;

    protected override MPPlayerState PlayerIs => MPPlayerState.Character;

    /// <summary>
    /// Null, as while a remote character isn't shown, makes the base hide everything.
    /// </summary>
    protected override Vector3? Place =>
        character.IsMine || Object.Get<RemoteCharacter>() is { IsShown: true } ? Transform.Position + Vector3.UnitY * OverTheHead : null;
}
