using System.Diagnostics;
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
