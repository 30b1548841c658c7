using System.Net;
using System.Net.Sockets;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.States;
using Movaria.Services;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Sealing;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The rooms of a server. It finds the room or opens one, in one step, and says where it is.</summary>
internal sealed class ServerDoor(SocialModule online, ILoginModule login) : RoomDoor
{
    private sealed record Place(string Room, string Host, int Port, string Ticket, string Key);

    public override async Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel)
    {
        try
        {
            var place = await Ask(wanted, cancel);
            var address = (await Dns.GetHostAddressesAsync(place.Host, cancel))[0];
            return new RoomWay(UdpPort.Connect(new IPEndPoint(address, place.Port), PacketKey.Parse(place.Key)), place.Room, place.Ticket);
        }
        catch (CallFailed limit) when (limit.Error == CallError.ResourceExhausted)
        {
            // Too many calls, players or passwords: nothing is wrong with what he asked for, and soon it will do.
            throw new LoadException($"Failed to Start: {limit.Message}") { TextKey = "SERVER_BUSY" };
        }
        catch (CallFailed refusal)
        {
            throw JoinRefused.For(FailureOf(refusal.Error), refusal.Message);
        }
        catch (Exception noWay) when (noWay is SocketException or FormatException)
        {
            throw JoinRefused.For(JoinFailure.NoAnswer, noWay.Message);
        }
    }

    /// <summary>The room has filled up or closed since it was found: the server knows another one.</summary>
    public override async Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel) => (await Find(wanted, cancel))!;

    public override void Close() { }

    private async Task<Place> Ask(SessionConfiguration wanted, CancellationToken cancel)
    {
        try
        {
            return await AskOnce();
        }
        catch (CallFailed refusal) when (refusal.Error == CallError.Unauthenticated)
        {
            // The server was away when the game started, and is back.
            if (await login.FindUser(cancel) is null)
                throw;
            return await AskOnce();
        }

        Task<Place> AskOnce() =>
            online.Cloud.Ask<Place>(
                "rooms-join",
                new
                {
                    Name = wanted.SessionName,
                    Properties = wanted.GetProperties(),
                    GameVersion = DeviceInfo.Version,
                    IsPrivate = wanted.Private,
                    wanted.Password,
                    MustExist = wanted.DisableClientSessionCreation,
                    Conditions = $"{wanted.DayTime}",
                    wanted.Invited,
                    wanted.IsBack,
                },
                cancel
            );
    }

    private static JoinFailure FailureOf(CallError error) =>
        error switch
        {
            CallError.NotFound => JoinFailure.NoSuchRoom,
            CallError.FailedPrecondition => JoinFailure.RoomFull,
            CallError.PermissionDenied => JoinFailure.WrongPassword,
            _ => JoinFailure.NoAnswer,
        };
}
