using System.Diagnostics;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;
using Movaria.Session.Wire;
using static Movaria.Session.Tests.SocketTests;

namespace Movaria.Session.Tests;

public class HostedRoomTests
{
    // Tests that run at the same time, also in other processes, must not find each other's rooms.
    private static readonly string Version = $"hosted room test {Environment.ProcessId}";

    /// <summary>The game has to tell this from a connection that only one of them has lost.</summary>
    [Fact]
    public void The_others_learn_that_the_host_has_left()
    {
        var room = new HostedRoom(Version, new RoomOptions { Name = "hosted", Lock = RoomLock.For("secret") }, onlyThisMachine: true);
        using var search = new LanSearch(Version, onlyThisMachine: true);
        Wait(() => search.Found.Count > 0, search.Update, () => search.Ask());
        Link[] ways = [room.Enter(), .. Enumerable.Range(0, 2).Select(_ => UdpPort.Connect(search.Found.First().Address))];
        NetSession[] sessions =
        [
            .. ways.Select(way => new NetSession(
                way,
                new SessionOptions
                {
                    PlayerName = "Anna",
                    GameVersion = Version,
                    Room = "hosted",
                    Password = "secret",
                    Kinds = StreetKinds.All,
                }
            )),
        ];
        Wait(() => sessions.All(session => session.Players.Count == 3), Update);

        var reasons = new List<string>();
        List<string>[] heard =
        [
            [],
            [],
        ];
        Array.ForEach(sessions, session => session.Closed += reasons.Add);
        foreach ((NetSession guest, List<string> lines) in sessions[1..].Zip(heard))
        {
            guest.On<ChatLine>((sender, line) => lines.Add($"{sender}: {line.Text}"));
            guest.PlayerLeft += (player, departure) => lines.Add($"{player.Id}: {departure}");
        }

        sessions[0].Send(To.Others, new ChatLine("good night"));
        sessions[0].Dispose();
        room.Dispose();
        Wait(() => sessions.All(session => session.State == SessionState.Closed), Update);
        Assert.Equal(["", Link.RoomClosed, Link.RoomClosed], reasons);
        PlayerId host = sessions[0].LocalPlayer;
        Assert.All(heard, lines => Assert.Equal([$"{host}: good night", $"{host}: Left"], lines));

        void Update() => Array.ForEach(sessions, session => session.Update(Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency));
    }
}
