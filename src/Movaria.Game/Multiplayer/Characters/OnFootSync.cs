using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Tells the others when the player gets out of his car and into it, and shows them how he walks.</summary>
internal sealed class OnFootSync : HudPart
{
    [Inject]
    private NetworkPlayerSpawner _players;

    protected override void OnCreated()
    {
        Listen(Topics.Character.WALKER_CREATED, Share);
        Listen(Topics.Car.INSIDE_CAR_STATE_CHANGED, TellState);
    }

    protected override void OnFrame(VehicleController car) { }

    private void Share((SceneObject Walker, WalkStick Stick) made)
    {
        var shared = new NetworkCharacter();
        _players.Share(made.Walker, shared);
        made.Walker.Add(new NetworkCharacterController(shared, made.Stick));
        made.Walker.Add(new CharacterEmotes(shared));
        made.Walker.Add(new CharacterFloatingUI(shared));
    }

    private void TellState(bool isInCar) => _players.OwnPlayer?.State = isInCar ? MPPlayerState.Car : MPPlayerState.Character;
}
