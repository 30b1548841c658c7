using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>For a game that tells friends nothing but that the player is in a session. This game also tells them the map.</summary>
public sealed class DefaultMultiplayerModule(
    ILoginModule loginModule,
    DeleteSentMultiplayerInvites.Request deleteSentMultiplayerInvites,
    InternetTime internetTime,
    MultiplayerSettings settings,
    Log log
) : MultiplayerModule<MultiplayerData>(loginModule, deleteSentMultiplayerInvites, internetTime, settings, log)
{
    public override string ModuleName => "DefaultMultiplayerModule";
}
