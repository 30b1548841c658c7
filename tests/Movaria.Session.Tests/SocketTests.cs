using System.Diagnostics;
using System.Net;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;

namespace Movaria.Session.Tests;

public class SocketTests
{
    // Tests that run at the same time, also in other processes, must not find each other's rooms.
    private static readonly string Version = $"socket test {Environment.ProcessId}";

    /// <summary>With real sockets, but only on this machine.</summary>
    [Fact]
    public void A_room_is_found_entered_and_left_over_the_network()
    {
        using var rooms = new RoomHost(Version);
        rooms.Open(
            new RoomOptions
            {
                Name = "evening drive",
                Properties = new Dictionary<string, string> { ["map"] = "harbour" },
            }
        );
        rooms.Open(new RoomOptions { Name = "friends only", IsPrivate = true });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true);
        rooms.Start();

        using var search = new LanSearch(Version, onlyThisMachine: true);
        Wait(() => search.Found.Count > 0, search.Update, () => search.Ask());
        FoundRoom found = Assert.Single(search.Found);
        Assert.Equal(("evening drive", "harbour"), (found.Room.Name, found.Room.Properties["map"]));

        using NetSession anna = Join("Anna"),
            ben = Join("Ben");
        Wait(() => anna.Players.Count == 2 && ben.Players.Count == 2, Update);
        string heard = "";
        ben.On<ChatLine>((sender, line) => heard = $"{ben.Find(sender)?.Name}: {line.Text}");
        anna.Send(To.Others, new ChatLine("hello"));
        byte[]? livery = null;
        ben.Transfers.Accept(0, 100_000);
        ben.Transfers.Received += (_, _, data) => livery = data;
        anna.Transfers.Send(ben.LocalPlayer, default, new byte[100_000]);
        Wait(() => heard != "" && livery is not null, Update);
        Assert.Equal(("Anna: hello", 100_000), (heard, livery!.Length));

        Departure? departure = null;
        ben.PlayerLeft += (_, how) => departure = how;
        anna.Dispose();
        Wait(() => departure is not null, Update);
        Assert.Equal(Departure.Left, departure);

        NetSession Join(string name) =>
            new(
                UdpPort.Connect(found.Address),
                new SessionOptions
                {
                    PlayerName = name,
                    GameVersion = Version,
                    Room = found.Room.Name,
                    Kinds = StreetKinds.All,
                }
            );

        void Update()
        {
            double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
            anna.Update(now);
            ben.Update(now);
        }
    }

    /// <summary>The first frame of a city may take long on a slow machine, the host's as well as a guest's.</summary>
    [Fact]
    public void Nobody_is_put_out_while_his_game_is_busy()
    {
        string version = $"busy {Version}";
        using var rooms = new RoomHost(version);
        rooms.Open(new RoomOptions { Name = "busy" });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true);
        (Link host, Link place) = LocalLink.Pair();
        rooms.Accept(place);
        using NetSession anna = Join(host),
            ben = Join(UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, door.Port)));
        double now = 0;
        Wait(() => anna.Players.Count == 2 && ben.Players.Count == 2, () => Step(0.005));

        now += 60;
        Step(0);
        Step(0.005);
        Assert.Equal(2, rooms.Find("busy")!.Players);
        Assert.Equal((SessionState.Joined, SessionState.Joined), (anna.State, ben.State));

        void Step(double seconds)
        {
            now += seconds;
            door.Receive();
            rooms.Step(now);
            door.Send();
            if (seconds == 0)
                return;
            anna.Update(now);
            ben.Update(now);
        }

        NetSession Join(Link way) =>
            new(
                way,
                new SessionOptions
                {
                    PlayerName = "Anna",
                    GameVersion = version,
                    Room = "busy",
                    Kinds = StreetKinds.All,
                }
            );
    }

    internal static void Wait(Func<bool> until, Action each, Action? now = null)
    {
        var time = Stopwatch.StartNew();
        now?.Invoke();
        while (!until())
        {
            Assert.True(time.Elapsed.TotalSeconds < 60, "nothing happened for a minute");
            each();
            Thread.Sleep(5);
        }
    }
}
