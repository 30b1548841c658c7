using Movaria.Game.Cars.Ownership;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Lets a character do the emotes of his player.</summary>
internal sealed class CharacterEmotes(NetworkCharacter shared) : Component
{
    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private Assets _assets;

    private int _done;

    protected override void OnFrame()
    {
        if (_players.Find(shared.Owner) is not { } player || player.Animation.Turn == _done)
            return;

        _done = player.Animation.Turn;
        // Another player may send anything.
        bool isKnown = Array.Exists(_assets.Get<AnimationList>(AnimationList.Address).Animations, known =>
            known.TriggerName == player.Animation.Trigger
        );
        if (isKnown && player.State == MPPlayerState.Character)
            Object.GetInChildren<WalkerFigure>()?.Trigger(player.Animation.Trigger);
    }
}
