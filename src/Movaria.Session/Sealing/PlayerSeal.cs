using System.Net;
using LiteNetLib.Layers;

namespace Movaria.Session.Sealing;

/// <summary>The player's side of an encrypted connection.</summary>
internal sealed class PlayerSeal(PacketKey key) : PacketLayerBase(SealedWay.Overhead)
{
    private readonly SealedWay _out = new(key, toServer: true);
    private readonly SealedWay _in = new(key, toServer: false);

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        Span<byte> packet = data.AsSpan(0, length);
        length = SealedWay.NumberIn(packet) == key.Number && _in.TryOpen(packet) ? length - SealedWay.Overhead : 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        length += SealedWay.Overhead;
        _out.Seal(data.AsSpan(offset, length));
    }
}
