using System.Diagnostics;
using System.Net;
using System.Text.Json.Nodes;
using Movaria.Services.Clients;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;

namespace Movaria.Services.Tests;

public class ServerRoomTests
{
    [Fact]
    public async Task A_room_on_the_server_knows_who_comes_in()
    {
        await using var place = new Place(isServer: true);
        Cloud anna = await place.Enter("Anna"),
            ben = await place.Enter("Ben");
        JsonObject opened = await anna.Ask<JsonObject>(
            "rooms-open",
            new
            {
                name = "harbour",
                maxPlayers = 8,
                properties = new { map = "city" },
                password = "secret",
            }
        );
        JsonObject found = await ben.Ask<JsonObject>("rooms-find", new { properties = new { map = "city" } });
        Assert.True(found["rooms"]![0]!["hasPassword"]!.GetValue<bool>());
        JsonObject entry = await ben.Ask<JsonObject>("rooms-enter", new { name = "harbour" });

        using NetSession first = Join(opened, "Anna"),
            second = Join(entry, "Anna too"),
            third = Join(null, "Mallory");
        Wait(() => first.State == SessionState.Joined && second.State == SessionState.Joined && third.State == SessionState.Closed);
        Assert.Equal(JoinFailure.NotAdmitted, third.Failure);
        Wait(() => first.Players.Count == 2);
        // The name comes from the ticket.
        Assert.Equal("Ben", first.Find(second.LocalPlayer)!.Name);

        NetSession Join(JsonObject? ticket, string name) =>
            new(
                UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, opened["port"]!.GetValue<int>())),
                new SessionOptions
                {
                    PlayerName = name,
                    GameVersion = "1",
                    Room = "harbour",
                    Password = "secret",
                    Ticket = ticket?["ticket"]!.ToString() ?? "1 2 3",
                    Kinds = new ReplicaKinds(),
                }
            );

        void Wait(Func<bool> until)
        {
            for (var time = Stopwatch.StartNew(); !until(); Thread.Sleep(5))
            {
                Assert.True(time.Elapsed.TotalSeconds < 10, "nothing happened for ten seconds");
                double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
                first.Update(now);
                second.Update(now);
                third.Update(now);
            }
        }
    }
}
