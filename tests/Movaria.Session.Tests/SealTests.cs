using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;
using LiteNetLib.Layers;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Sealing;
using Movaria.Session.Tests.Street;
using Movaria.Session.Wire;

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
    public void Nobody_speaks_from_the_address_of_another()
    {
        var server = new ServerSeal(Secret);
        PlayerSeal anna = new(PacketKey.New(Secret)),
            mallory = new(PacketKey.New(Secret));
        IPEndPoint annas = new(IPAddress.Parse("203.0.113.5"), 5000),
            mallorys = new(IPAddress.Parse("203.0.113.9"), 5000);
        Assert.True(Passes(mallory, annas) && Passes(anna, annas) && server.Open(annas));
        Assert.False(Passes(mallory, annas));
        Assert.True(Passes(anna, annas));
        // His key is good for one connection, so one ticket doesn't fill the server.
        Assert.True(Passes(mallory, mallorys) && server.Open(mallorys));
        var another = new IPEndPoint(mallorys.Address, 5001);
        Assert.False(Passes(mallory, another) && server.Open(another));
        server.Close(annas);
        Assert.True(Passes(mallory, annas));

        // Whoever has one IPv6 address has 2⁶⁴ of them.
        for (int port = 1; port < 3000; port++)
            Assert.True(Passes(mallory, new IPEndPoint(IPAddress.Parse($"2001:db8::{port}"), port)));
        Assert.InRange(server.Places, 1, 4);

        // Packets that somebody has recorded long ago. Their guest is forgotten by now.
        ulong anHour = 3600UL << 32;
        Assert.False(Passes(new PlayerSeal(PacketKey.For(Secret, PacketKey.New(Secret).Number - anHour)), annas));

        bool Passes(PlayerSeal player, IPEndPoint from)
        {
            byte[] packet = new byte[100];
            (int offset, int length) = (0, 20);
            player.ProcessOutBoundPacket(ref from, ref packet, ref offset, ref length);
            server.ProcessInboundPacket(ref from, ref packet, ref length);
            return length == 20;
        }
    }

    [Fact]
    public void The_largest_messages_pass_a_sealed_connection()
    {
        using var rooms = new RoomHost("seal");
        rooms.Open(new RoomOptions { Name = "town" });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true, sealSecret: Secret);
        rooms.Start();
        Link link = UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, door.Port), PacketKey.New(Secret));
        using NetSession mallory = Enter(link);
        Wait(mallory, () => mallory.State == SessionState.Joined);
        link.Send([(byte)Message.Motion, .. new byte[Limits.Packet - 1]], Delivery.Loose);
        var spawn = new WireWriter();
        spawn.Byte((byte)Message.Spawn);
        spawn.UShort(new ObjectId(mallory.LocalPlayer, 9).Number);
        spawn.Byte(1);
        HostileTests.WriteFullFields(spawn, first: 0);
        HostileTests.WriteMotion(spawn, mallory);
        link.Send(spawn.Written, Delivery.Sure);
        Wait(mallory, () => true);

        // Who comes later is told of it, and the others of him.
        using NetSession anna = Enter(UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, door.Port), PacketKey.New(Secret)));
        Wait(anna, () => anna.State == SessionState.Joined);
        Wait(mallory, () => mallory.Players.Count == 2);

        static void Wait(NetSession session, Func<bool> until) =>
            SocketTests.Wait(until, () => session.Update(Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency));

        static NetSession Enter(Link link) =>
            new(
                link,
                new SessionOptions
                {
                    PlayerName = "Anna",
                    GameVersion = "seal",
                    Room = "town",
                    Kinds = StreetKinds.All,
                }
            );
    }

    [Fact]
    public void Who_begins_a_message_and_never_ends_it_is_out()
    {
        using var rooms = new RoomHost("seal");
        rooms.Open(new RoomOptions { Name = "town" });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true, sealSecret: Secret);
        rooms.Start();
        Link link = UdpPort.Connect(new IPEndPoint(IPAddress.Loopback, door.Port), PacketKey.New(Secret));
        for (int i = 0; i < 20; i++)
            link.Send([(byte)Message.Piece, .. new byte[900]], Delivery.Sure);
        SocketTests.Wait(() => !link.IsOpen, () => { });
        Assert.Equal("message too long", link.ClosedBecause);
    }

    [Fact]
    public void Packets_within_packets_have_to_be_whole_and_hold_no_others()
    {
        const byte merged = ServerSeal.Merged;
        Type marks = typeof(NetManager).Assembly.GetType("LiteNetLib.PacketProperty")!;
        Assert.Equal("Merged", Enum.GetName(marks, merged));
        var (server, player) = (new ServerSeal(Secret), new PlayerSeal(PacketKey.New(Secret)));
        Assert.True(Passes(merged) && Passes(merged, 1, 0, 7) && Passes(merged, 1, 0, 7, 2, 0, 7, merged) && Passes(1, 3, 0, merged));
        Assert.False(Passes(merged, 3, 0, merged, 0, 0) || Passes(merged, 1, 0, 7, 1, 0, merged | 0x80));
        Assert.False(Passes(merged, 0) || Passes(merged, 1, 0) || Passes(merged, 0, 0, 7) || Passes(merged, 2, 0, 7) || Passes(merged, 1, 0, 7, 1));

        bool Passes(params byte[] content)
        {
            var from = new IPEndPoint(IPAddress.Loopback, 5000);
            byte[] packet = [.. content, .. new byte[SealedWay.Overhead]];
            (int offset, int length) = (0, content.Length);
            player.ProcessOutBoundPacket(ref from, ref packet, ref offset, ref length);
            server.ProcessInboundPacket(ref from, ref packet, ref length);
            return length == content.Length;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Malformed_packets_of_one_player_hold_up_nobody_else(bool isSealed)
    {
        using var rooms = new RoomHost("seal");
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true, sealSecret: isSealed ? Secret : null);
        var address = new IPEndPoint(IPAddress.Loopback, door.Port);
        var forger = new Forger(NewSeal());
        NetManager mallorys = Open(forger),
            annas = Open(NewSeal());
        NetPeer mallory = mallorys.Connect(address, "movaria");
        door.Receive();
        mallorys.PollEvents();
        Assert.Equal(ConnectionState.Connected, mallory.ConnectionState);

        // Packets within packets, the innermost of which is cut off.
        forger.Forged = [ServerSeal.Merged, 0];
        for (int i = 0; i < 100; i++)
            forger.Forged = [ServerSeal.Merged, (byte)forger.Forged.Length, (byte)(forger.Forged.Length >> 8), .. forger.Forged];
        for (int i = 0; i < 10; i++)
            mallorys.SendUnconnectedMessage([0], address);
        NetPeer anna = annas.Connect(address, "movaria");
        door.Receive();
        annas.PollEvents();
        Assert.Equal(ConnectionState.Connected, anna.ConnectionState);
        mallorys.Stop();
        annas.Stop();

        PlayerSeal? NewSeal() => isSealed ? new PlayerSeal(PacketKey.New(Secret)) : null;

        static NetManager Open(PacketLayerBase? seal)
        {
            var net = new NetManager(new EventBasedNetListener(), seal);
            Assert.True(net.StartInManualMode(0));
            return net;
        }
    }

    [Fact]
    public void A_sealed_room_answers_nobody_without_its_key()
    {
        using var rooms = new RoomHost("seal");
        rooms.Open(new RoomOptions { Name = "town" });
        using UdpPort door = UdpPort.Listen(rooms, onlyThisMachine: true, sealSecret: Secret);
        rooms.Start();
        // Port scanners send empty packets, which look to some systems as if nothing had come.
        using (var scanner = new UdpClient())
            scanner.Send([], 0, new IPEndPoint(IPAddress.Loopback, door.Port));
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

    /// <summary>A game that was changed to send packets of its own making.</summary>
    private sealed class Forger(PlayerSeal? seal) : PacketLayerBase(SealedWay.Overhead)
    {
        public byte[]? Forged { get; set; }

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length) =>
            seal?.ProcessInboundPacket(ref endPoint, ref data, ref length);

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
        {
            if (Forged is not null)
                (data, offset, length) = ([.. Forged, .. new byte[SealedWay.Overhead]], 0, Forged.Length);
            seal?.ProcessOutBoundPacket(ref endPoint, ref data, ref offset, ref length);
        }
    }
}
