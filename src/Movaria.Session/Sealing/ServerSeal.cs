using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using LiteNetLib.Layers;

namespace Movaria.Session.Sealing;

/// <summary>
/// The server's side of all its encrypted connections. Packets without a key that the server has issued are dropped. A key
/// opens one connection, and while that lasts nothing else is taken from its address: a sender's address can be forged.
/// </summary>
internal sealed class ServerSeal(byte[] secret) : PacketLayerBase(SealedWay.Overhead)
{
    /// <summary>The network library's mark of a packet that holds others, in the lower bits of the first byte.</summary>
    internal const byte Merged = 13;

    private const byte Marks = 0x1F;

    private const int MostIdle = 4000;
    private static readonly TimeSpan Idle = TimeSpan.FromMinutes(1);

    private readonly ConcurrentDictionary<ulong, Guest> _guests = [];
    private readonly ConcurrentDictionary<Place, Guest> _places = [];

    private readonly record struct Place(IPAddress Address, int Port);

    /// <summary>Addresses that answers can go to.</summary>
    internal int Places => _places.Count;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        Span<byte> packet = data.AsSpan(0, length);
        length = 0;
        if (SealedWay.NumberIn(packet) is not { } number)
            return;
        var place = new Place(endPoint.Address, endPoint.Port);
        bool isKnown = _guests.TryGetValue(number, out Guest? guest);
        if (_places.TryGetValue(place, out Guest? holder) && holder != guest && holder.Connected == place)
            return;
        // A guest who was forgotten can't come back with his old key: packets to him would be sealed with counts that were
        // used before.
        if (!isKnown && PacketKey.AgeOf(number) >= Idle)
            return;
        guest ??= new Guest(PacketKey.For(secret, number));
        if (!guest.In.TryOpen(packet))
        {
            if (!isKnown)
                guest.Dispose();
            return;
        }

        if (IsSound(packet[..^SealedWay.Overhead]))
            length = packet.Length - SealedWay.Overhead;
        guest.Heard = Environment.TickCount64;
        if (guest.Latest == place)
            return;
        if (guest.Latest is { } left && left != guest.Connected)
            Leave(guest, left);
        guest.Latest = place;
        _places[place] = guest;
        if (isKnown)
            return;
        _guests[number] = guest;
        if (_guests.Count > MostIdle)
            Forget();
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (!_places.TryGetValue(new Place(endPoint.Address, endPoint.Port), out Guest? guest))
        {
            length = 0;
            return;
        }

        length += SealedWay.Overhead;
        guest.Out.Seal(data.AsSpan(offset, length));
    }

    /// <summary>Somebody at this address wants a connection. False if his key has opened one already.</summary>
    public bool Open(IPEndPoint from)
    {
        var place = new Place(from.Address, from.Port);
        if (!_places.TryGetValue(place, out Guest? guest) || guest.Connected is { } other && other != place)
            return false;
        guest.Connected = place;
        return true;
    }

    public void Close(IPEndPoint from)
    {
        var place = new Place(from.Address, from.Port);
        if (!_places.TryGetValue(place, out Guest? guest) || guest.Connected != place)
            return;
        guest.Connected = null;
        // The last packets of the old connection still go to its address.
        if (guest.Latest != place)
            Leave(guest, place);
    }

    /// <summary>
    /// Whether the packets within a packet are whole, and none holds others itself. The library never sends anything else,
    /// and throws when somebody does: that takes it up to a millisecond, in which a server could read hundreds of packets.
    /// </summary>
    private static bool IsSound(ReadOnlySpan<byte> packet)
    {
        if ((packet[0] & Marks) != Merged)
            return true;
        for (packet = packet[1..]; packet.Length > 2 && (packet[2] & Marks) != Merged; )
        {
            int end = 2 + BinaryPrimitives.ReadUInt16LittleEndian(packet);
            if (end == 2 || end > packet.Length)
                return false;
            packet = packet[end..];
        }

        return packet.IsEmpty;
    }

    private void Leave(Guest guest, Place place) => _places.TryRemove(new KeyValuePair<Place, Guest>(place, guest));

    private void Forget()
    {
        long oldest = Environment.TickCount64 - (long)Idle.TotalMilliseconds;
        foreach ((ulong number, Guest guest) in _guests)
        {
            if (guest.Heard < oldest && guest.Connected is null && _guests.TryRemove(number, out _))
                Leave(guest, guest.Latest!.Value);
        }
    }

    private sealed class Guest(PacketKey key) : IDisposable
    {
        public SealedWay In { get; } = new(key, toServer: true);

        public SealedWay Out { get; } = new(key, toServer: false);

        /// <summary>The address from which his last packet came.</summary>
        public Place? Latest { get; set; }

        public Place? Connected { get; set; }

        public long Heard { get; set; }

        public void Dispose()
        {
            In.Dispose();
            Out.Dispose();
        }
    }
}
