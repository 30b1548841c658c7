/*
 * Registers what multiplayer sessions need with the service container, and adds the gameplay
 * container that carries their HUD. Where GameOptions.Repeats is set, a humming microphone and a
 * scripted door stand in for the SDL microphone and the LAN door. Code that asks for IMicrophone
 * or RoomDoor doesn't see which one it got.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Hud;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Hud;
using Movaria.Game.Multiplayer.Interaction;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Lobby;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.TestLobby;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Session.Scenes;
using Movaria.Sound.Speech;

namespace Movaria.Game.Multiplayer;

internal sealed class MultiplayerFeature : Feature
{
    /// <summary>
    /// Singletons matter where state is shared: CarFloatingUI adds itself to the Plates of the same
    /// NameplateOffers whose AtHand NameplateKey presses. The factories run when their service is
    /// first resolved, so GameOptions needn't be registered yet at this point. ActivatorUtilities
    /// takes the door's constructor arguments from the provider.
    /// </summary>
    public override void AddServices(IServiceCollection services) =>
        services
            .AddFrameModule<SessionModule>()
            .AddShared<NetworkPlayer>(1)
            .AddShared<NetworkCar>(2)
            .AddShared<NetworkCharacter>(6)
            .AddSingleton<NetworkCharacterAppearance>()
            .AddShared<LobbyAvatar>(20)
            .AddShared<DragNetworkObject>(21)
            .AddSingleton<NetworkSessionManager>()
            .AddSingleton<NameplateOffers>()
            .AddSingleton<PlayerActions>()
            .AddSingleton<NetworkPlayerSpawner>()
            .AddSingleton<PlayerVisit>()
            .AddSingleton<BadWordsFilter>()
            .AddSingleton<TextChatManager>()
            .AddSingleton<CarCustomizationSync>()
            .AddSingleton<ActiveCarReplacement>()
            .AddSingleton<ServerDoor>()
            .AddSingleton<SessionEvents>()
            .AddSingleton<VoiceChat>()
            .AddSingleton<IMicrophone>(provider => provider.GetRequiredService<GameOptions>().Repeats ? new HummingMicrophone() : new SdlMicrophone())
            .AddSingleton<LobbyNickname>()
            .AddSingleton<UIFriendInviteSessionStartPopup.ShownOnce>()
            .AddSingleton<RoomDoor>(provider =>
                provider.GetRequiredService<GameOptions>().Repeats
                    ? ActivatorUtilities.CreateInstance<ScriptedDoor>(provider)
                    : ActivatorUtilities.CreateInstance<LanDoor>(provider)
            );

    /// <summary>
    /// The inner callback makes a new UIMultiplayer for the driver it is given.
    /// </summary>
    public override void AddAssets(Assets assets) =>
        assets.Add<Template>(SessionGameState.MPGameplayContainer, container =>
            GameplayContainer.Furnish(container, driver => new UIMultiplayer(driver))
        );
}
