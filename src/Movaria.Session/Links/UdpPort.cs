using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;

namespace Movaria.Session.Links;

/// <summary>This machine's door to the network: lets players in, or leads out to a room elsewhere.</summary>
public sealed class UdpPort : IDisposable
{
    /// <summary>The first of the ports that a game tries; several games on one machine take the next ones.</summary>
    public const int FirstPort = 47800;

    public const int PortsTried = 8;

    private const int MostConnections = 2000;

    private readonly NetManager _net;
    private readonly Listener _listener;

    // The library writes to the console, also when a port is merely taken.
    static UdpPort() => NetDebug.Logger = new Silent();

    private UdpPort(RoomHost? rooms)
    {
        _listener = new Listener(rooms);
        _net = new NetManager(_listener)
        {
            AutoRecycle = true,
            ChannelsCount = UdpLink.Channels,
            UnsyncedEvents = true,
            UpdateTime = 5,
            // A tunnel or a router that starts anew takes some seconds; nobody should have to join again for that.
            DisconnectTimeout = 10_000,
            // More than the longest message needs could only be an attack on the memory.
            MaxFragmentsCount = Limits.Message / Limits.Packet + 4,
            UnconnectedMessagesEnabled = rooms is not null,
            BroadcastReceiveEnabled = rooms is not null,
        };
        _listener.Net = _net;
    }

    public int Port => _net.LocalPort;

    /// <summary>Opens rooms to others. Throws if none of the ports is free.</summary>
    /// <param name="port">0 for the first free one of the usual ports.</param>
    /// <param name="onlyThisMachine">Nobody else can come in: for tests.</param>
    public static UdpPort Listen(RoomHost rooms, int port = 0, bool onlyThisMachine = false)
    {
        var opened = new UdpPort(rooms);
        IPAddress v4 = onlyThisMachine ? IPAddress.Loopback : IPAddress.Any;
        IPAddress v6 = onlyThisMachine ? IPAddress.IPv6Loopback : IPAddress.IPv6Any;
        IEnumerable<int> ports = port != 0 ? [port] : Enumerable.Range(FirstPort, PortsTried);
        if (ports.Any(candidate => opened._net.Start(v4, v6, candidate)))
            return opened;
        throw new IOException("no free port to let other players in");
    }

    /// <summary>Goes to a room elsewhere. Returns at once; the link closes if nobody answers.</summary>
    public static Link Connect(IPEndPoint address)
    {
        // Each connection has its own port: the library would take a second one to the same address for the first.
        var port = new UdpPort(null);
        var link = new UdpLink(port);
        if (port._net.Start())
            port._listener.Add(link, () => port._net.Connect(address, Listener.Key));
        else
            link.Close("no network");
        return link;
    }

    public void Dispose() => _net.Stop();

    private sealed class Silent : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] args) { }
    }

    private sealed class Listener(RoomHost? rooms) : INetEventListener
    {
        public const string Key = "movaria";

        private readonly Lock _lock = new();

        public NetManager? Net { get; set; }

        public void Add(UdpLink link, Func<NetPeer?> connect)
        {
            // The answer may come on another thread before Connect returns; it has to find the link.
            lock (_lock)
            {
                if (connect() is { } peer)
                    peer.Tag = link;
                else
                    link.Closed("no connection");
            }
        }

        public void OnConnectionRequest(ConnectionRequest request)
        {
            if (rooms is null || Net!.ConnectedPeersCount >= MostConnections)
                request.Reject();
            else
                request.AcceptIfKey(Key);
        }

        public void OnPeerConnected(NetPeer peer)
        {
            lock (_lock)
            {
                if (peer.Tag is UdpLink outgoing)
                {
                    outgoing.Connected(peer);
                    return;
                }
            }

            var link = new UdpLink();
            peer.Tag = link;
            link.Connected(peer);
            rooms!.Accept(link);
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
        {
            bool hasReason = info.AdditionalData is { AvailableBytes: > 0 and < 100 };
            string reason = hasReason ? Encoding.UTF8.GetString(info.AdditionalData.GetRemainingBytesSpan()) : info.Reason.ToString();
            (peer.Tag as UdpLink)?.Closed(reason);
        }

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method) =>
            (peer.Tag as UdpLink)?.Arrive(reader.GetRemainingBytesSpan());

        public void OnNetworkReceiveUnconnected(IPEndPoint from, NetPacketReader reader, UnconnectedMessageType type)
        {
            if (rooms is not null && LanSearch.Answer(reader.GetRemainingBytesSpan(), rooms) is { } answer)
                Net!.SendUnconnectedMessage(answer, from);
        }

        public void OnNetworkError(IPEndPoint from, SocketError error) { }

        public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }

        public void OnMessageDelivered(NetPeer peer, object userData) { }

        public void OnNtpResponse(LiteNetLib.Utils.NtpPacket packet) { }

        public void OnPeerAddressChanged(NetPeer peer, IPEndPoint previous) { }
    }
}
