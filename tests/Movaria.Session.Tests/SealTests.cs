using System.Diagnostics;
using System.Net;
using System.Security.Cryptography;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Sealing;
using Movaria.Session.Tests.Street;

namespace Movaria.Session.Tests;

public class SealTests
{
    private static readonly byte[] Secret = RandomNumberGenerator.GetBytes(32);

    [Fact]
    public void Only_a_whole_packet_is_opened_and_only_once()
    {
        PacketKey key = PacketKey.New(Secret);
        using var player = new SealedWay(PacketKey.Parse(key.ToString()), toServer: true);
        using var server = new SealedWay(PacketKey.For(Secret, key.Number), toServer: true);
        using var back = new SealedWay(key, toServer: false);
        byte[][] packets = [.. Enumerable.Range(0, 3000).Select(i => Seal((byte)i))];

        Assert.True(Open(server, 1));
        Assert.False(Open(server, 1));
        Assert.False(Open(back, 2));
        for (int at = 0; at < packets[2].Length; at++)
        {
            byte[] changed = [.. packets[2]];
            changed[at]++;
            Assert.False(server.TryOpen(changed));
        }

        // They may overtake each other, but very old ones are repeated for sure.
        Assert.True(Open(server, 900) && Open(server, 5) && Open(server, 2) && !Open(server, 5) && !Open(server, 900));
        Assert.True(Open(server, 2999) && !Open(server, 900) && !Open(server, 6) && Open(server, 2500) && !Open(server, 2500));

        byte[] Seal(byte content)
        {
            byte[] packet = new byte[20 + SealedWay.Overhead];
            packet[0] = content;
            player.Seal(packet);
            return packet;
        }

        bool Open(SealedWay way, int number)
        {
            byte[] copy = [.. packets[number]];
            return way.TryOpen(copy) && copy[0] == (byte)number;
        }
    }

    [Fact]
    public void A_sealed_room_answers_nobody_without_its_key()
    {
        using var rooms = new RoomHost("seal");
        rooms.Open(new RoomOptions { Name = "town" });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true, sealSecret: Secret);
        rooms.Start();
        using NetSession anna = Join(PacketKey.New(Secret)),
            mallory = Join(PacketKey.New(RandomNumberGenerator.GetBytes(32))),
            carl = Join(null);
        SocketTests.Wait(
            () => anna.State == SessionState.Joined && mallory.State == SessionState.Closed && carl.State == SessionState.Closed,
            () => Array.ForEach([anna, mallory, carl], session => session.Update(Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency))
        );

        NetSession Join(PacketKey? key) =>
            new(
                UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, door.Port), key),
                new SessionOptions
                {
                    PlayerName = "Anna",
                    GameVersion = "seal",
                    Room = "town",
                    Kinds = StreetKinds.All,
                }
            );
    }
}
