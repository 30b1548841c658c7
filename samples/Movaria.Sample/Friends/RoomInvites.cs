using Movaria.Game.Online.Friends;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

/// <summary>The game's invitation into a room. What is missing has the name that it has in code.</summary>
public sealed class InviteToRoom : SendMultiplayerInvite.Request<RoomInvitation, InviteToRoom.Validator>
{
    public sealed class Validator : RoomInvitationValidator
    {
        protected override string RoomName => nameof(RoomName);
    }
}

/// <inheritdoc cref="SessionInvitePush"/>
public sealed class PushInviteToRoom : SendPushNotification.Request<SessionInvitePush.RequestData, PushInviteToRoom.Validator>
{
    public sealed class Validator : SessionInvitePush.RequestDataValidator
    {
        protected override string PushData => nameof(PushData);

        protected override string RoomName => nameof(RoomName);
    }
}
