using System.Diagnostics;
using System.Net;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;
using static Movaria.Session.Tests.SocketTests;

namespace Movaria.Session.Tests;

public class ReunionTests
{
    // Tests that run at the same time, also in other processes, must not find each other's rooms.
    private static readonly string Version = $"reunion test {Environment.ProcessId}";

    [Fact]
    public void The_others_meet_again_when_the_host_has_left()
    {
        var room = new HostedRoom(Version, new RoomOptions { Name = "reunion", Lock = RoomLock.For("secret") }, onlyThisMachine: true);
        using var search = new LanSearch(Version);
        search.Ask(IPAddress.Loopback);
        FoundRoom? found = null;
        Wait(() => (found = search.Found.FirstOrDefault(found => found.Room.Name == "reunion")) is not null, search.Update);

        SessionOptions[] who =
        [
            .. new[] { "Host", "Anna", "Ben" }.Select(name => new SessionOptions
            {
                PlayerName = name,
                GameVersion = Version,
                Room = "reunion",
                Password = "secret",
                Kinds = StreetKinds.All,
            }),
        ];
        var sessions = new NetSession[3];
        for (int i = 0; i < 3; i++)
        {
            sessions[i] = new NetSession(i == 0 ? room.Enter() : UdpPort.Connect(found!.Address), who[i]);
            Wait(() => sessions[i].State == SessionState.Joined, Update);
        }

        Wait(() => sessions[2].Players.Count == 3, Update);
        var reasons = new List<string>();
        Array.ForEach(sessions, session => session.Closed += reasons.Add);
        sessions[0].Dispose();
        room.Dispose();
        Wait(() => sessions.All(session => session.State == SessionState.Closed), Update);
        // The game has to tell this from a connection that only one of them has lost.
        Assert.Equal(["", Link.RoomClosed, Link.RoomClosed], reasons);

        Reunion[] reunions = [.. Enumerable.Range(1, 2).Select(i => new Reunion(sessions[i], who[i], Now, onlyThisMachine: true))];
        var ways = new Link?[2];
        Wait(
            () => ways.All(way => way is not null),
            () =>
            {
                for (int i = 0; i < 2; i++)
                    ways[i] ??= reunions[i].Update(Now);
            }
        );
        (sessions[1], sessions[2]) = (new NetSession(ways[0]!, who[1]), new NetSession(ways[1]!, who[2]));
        Wait(() => sessions[1].Players.Count == 2 && sessions[2].Players.Count == 2, Update);
        Assert.NotNull(reunions[0].Opened);
        Assert.Null(reunions[1].Opened);

        sessions[2].Dispose();
        sessions[1].Dispose();
        reunions[0].Opened!.Dispose();
        Array.ForEach(reunions, reunion => reunion.Dispose());

        void Update()
        {
            foreach (NetSession session in sessions)
                session?.Update(Now);
        }
    }

    private static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
}
