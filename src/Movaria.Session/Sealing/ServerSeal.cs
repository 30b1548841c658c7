using System.Collections.Concurrent;
using System.Net;
using LiteNetLib.Layers;

namespace Movaria.Session.Sealing;

/// <summary>The server's side of all its encrypted connections. Packets without a key that the server has issued are dropped.</summary>
internal sealed class ServerSeal(byte[] secret) : PacketLayerBase(SealedWay.Overhead)
{
    private const int MostIdle = 4000;
    private static readonly TimeSpan Idle = TimeSpan.FromMinutes(1);

    private readonly ConcurrentDictionary<ulong, Guest> _guests = [];
    private readonly ConcurrentDictionary<(IPAddress Address, int Port), Guest> _places = [];

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        Span<byte> packet = data.AsSpan(0, length);
        length = 0;
        if (SealedWay.NumberIn(packet) is not { } number)
            return;
        bool isKnown = _guests.TryGetValue(number, out Guest? guest);
        guest ??= new Guest(PacketKey.For(secret, number));
        if (!guest.In.TryOpen(packet))
        {
            if (!isKnown)
                guest.Dispose();
            return;
        }

        length = packet.Length - SealedWay.Overhead;
        guest.Heard = Environment.TickCount64;
        (IPAddress, int) place = (endPoint.Address, endPoint.Port);
        if (isKnown && guest.Place == place)
            return;
        guest.Place = place;
        _guests[number] = guest;
        _places[place] = guest;
        if (_guests.Count > MostIdle)
            Forget();
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (!_places.TryGetValue((endPoint.Address, endPoint.Port), out Guest? guest))
        {
            length = 0;
            return;
        }

        length += SealedWay.Overhead;
        guest.Out.Seal(data.AsSpan(offset, length));
    }

    private void Forget()
    {
        long oldest = Environment.TickCount64 - (long)Idle.TotalMilliseconds;
        foreach ((ulong number, Guest guest) in _guests)
        {
            if (guest.Heard < oldest && _guests.TryRemove(number, out _))
                _places.TryRemove(guest.Place, out _);
        }
    }

    private sealed class Guest(PacketKey key) : IDisposable
    {
        public SealedWay In { get; } = new(key, toServer: true);

        public SealedWay Out { get; } = new(key, toServer: false);

        public (IPAddress Address, int Port) Place { get; set; }

        public long Heard { get; set; }

        public void Dispose()
        {
            In.Dispose();
            Out.Dispose();
        }
    }
}
