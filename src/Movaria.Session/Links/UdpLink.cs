using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using Movaria.Session.Wire;

namespace Movaria.Session.Links;

/// <summary>A connection over the internet or the local network.</summary>
/// <param name="port">Closed with the link, if it serves only this one.</param>
internal sealed class UdpLink(IDisposable? port = null) : Link
{
    internal const byte Channels = 2;

    private static readonly TimeSpan LastWords = TimeSpan.FromSeconds(0.4);

    private readonly Lock _lock = new();
    private readonly List<(byte[] Message, Delivery Delivery)> _early = [];

    /// <summary>What has come so far of a long message. Pieces arrive in order, so each channel has one at most.</summary>
    private readonly ArrayBufferWriter<byte>[] _begun = [new(), new()];
    private NetPeer? _peer;

    internal override string Address => NetworkOf(_peer?.Address);

    public override int Backlog => _peer is null ? 0 : _peer.GetPacketsCountInReliableQueue(0, true) + _peer.GetPacketsCountInReliableQueue(1, true);

    /// <summary>The library keeps in touch from a thread of its own.</summary>
    internal override double SilenceAfter(double sinceMessage) =>
        _peer is null ? sinceMessage : Math.Min(sinceMessage, _peer.TimeSinceLastPacket / 1000);

    public override void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (!IsOpen)
            return;
        lock (_lock)
        {
            if (_peer is null)
                _early.Add((message.ToArray(), delivery));
            else
                Send(_peer, message, delivery);
        }
    }

    /// <summary>The connection stands: what was sent before goes out now.</summary>
    internal void Connected(NetPeer peer)
    {
        lock (_lock)
        {
            _peer = peer;
            foreach ((byte[] message, Delivery delivery) in _early)
                Send(peer, message, delivery);
            _early.Clear();
        }
    }

    internal void Arrive(byte channel, ReadOnlySpan<byte> packet)
    {
        if (packet is not [(byte)Message.Piece or (byte)Message.LastPiece, ..])
        {
            Arrive(packet);
            return;
        }

        ArrayBufferWriter<byte> begun = _begun[channel];
        if (begun.WrittenCount + packet.Length - 1 > Limits.Message)
        {
            Close("message too long");
            return;
        }

        begun.Write(packet[1..]);
        if (packet[0] == (byte)Message.Piece)
            return;
        Arrive(begun.WrittenSpan);
        begun.ResetWrittenCount();
    }

    protected override void OnClose(string reason) =>
        Task.Run(async () =>
        {
            if (_peer is not null)
            {
                // The library throws away what it hasn't sent yet.
                await Task.Delay(LastWords);
                _peer.Disconnect(Encoding.UTF8.GetBytes(reason));
                await Task.Delay(LastWords);
            }

            port?.Dispose();
        });

    /// <summary>
    /// An IPv4 address, or the /56 of an IPv6 address: each IPv6 connection has at least 2⁶⁴ addresses, and often several
    /// networks of that size.
    /// </summary>
    internal static string NetworkOf(IPAddress? address)
    {
        if (address is { IsIPv4MappedToIPv6: true })
            address = address.MapToIPv4();
        return address?.AddressFamily == AddressFamily.InterNetworkV6 && !IPAddress.IsLoopback(address)
            ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 7))
            : $"{address}";
    }

    /// <summary>Whether an address lies in this machine's own network, as far as addresses tell.</summary>
    internal static bool IsLocal(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (IPAddress.IsLoopback(address) || address.IsIPv6LinkLocal || address.IsIPv6UniqueLocal)
            return true;
        return address.AddressFamily == AddressFamily.InterNetwork
            && address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..];
    }

    private static void Send(NetPeer peer, ReadOnlySpan<byte> message, Delivery delivery)
    {
        byte channel = delivery == Delivery.Bulk ? (byte)1 : (byte)0;
        DeliveryMethod method = delivery == Delivery.Loose ? DeliveryMethod.Unreliable : DeliveryMethod.ReliableOrdered;
        if (delivery == Delivery.Loose || message.Length <= Limits.Packet)
        {
            peer.Send(message, channel, method);
            return;
        }

        Span<byte> piece = stackalloc byte[Limits.Packet];
        while (message.Length > 0)
        {
            int length = Math.Min(message.Length, piece.Length - 1);
            piece[0] = (byte)(length < message.Length ? Message.Piece : Message.LastPiece);
            message[..length].CopyTo(piece[1..]);
            peer.Send(piece[..(length + 1)], channel, method);
            message = message[length..];
        }
    }
}
