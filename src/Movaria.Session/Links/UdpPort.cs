using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using LiteNetLib.Layers;
using Movaria.Session.Rooms;
using Movaria.Session.Sealing;

namespace Movaria.Session.Links;

/// <summary>A UDP socket: accepts players, or connects to a room elsewhere.</summary>
public sealed class UdpPort : IDisposable
{
    /// <summary>The first of the ports that a game tries; several games on one machine take the next ones.</summary>
    public const int FirstPort = 47800;

    public const int PortsTried = 8;

    private const int MostConnections = 2000;

    /// <summary>The most connections from one address, unless a server allows more.</summary>
    private const int MostFromOne = 64;

    /// <summary>The most packets to take in before the rooms make their next step, so that a flood of packets doesn't stop them.</summary>
    private const int MostPackets = 2000;

    private readonly NetManager _net;
    private readonly Listener _listener;
    private readonly Stopwatch _sinceSent = Stopwatch.StartNew();

    static UdpPort() => SilenceLibrary();

    private UdpPort(RoomHost? rooms, PacketLayerBase? seal, int mostFromOne = 0)
    {
        _listener = new Listener(rooms, seal as ServerSeal, mostFromOne);
        _net = new NetManager(_listener, seal)
        {
            AutoRecycle = true,
            ChannelsCount = UdpLink.Channels,
            UnsyncedEvents = true,
            UpdateTime = 5,
            // A tunnel or a router that starts anew takes some seconds; nobody should have to join again for that.
            DisconnectTimeout = 10_000,
            // The library would keep the beginnings of many long messages that never end. UdpLink cuts them up itself.
            MaxFragmentsCount = 1,
            MaxPacketPerManualReceive = MostPackets,
            EnableStatistics = true,
            UnconnectedMessagesEnabled = rooms is not null,
            BroadcastReceiveEnabled = rooms is not null,
        };
        _listener.Net = _net;
    }

    public int Port => _net.LocalPort;

    /// <summary>Opens rooms to others, whose thread takes in and sends out the packets. Throws if none of the ports is free.</summary>
    /// <param name="port">
    /// 0 for the first free one of the usual ports, where others look for rooms and firewalls let them in. A server under
    /// test (sealed, and only for this machine) takes any free port instead: there are few usual ones.
    /// </param>
    /// <param name="onlyThisMachine">Nobody else can come in: for tests.</param>
    /// <param name="sealSecret">If given, only players with a <see cref="PacketKey"/> made from it get through.</param>
    /// <param name="mostFromOne">Connections from one address, behind which there may be a whole household or school.</param>
    public static UdpPort Listen(RoomHost rooms, int port = 0, bool onlyThisMachine = false, byte[]? sealSecret = null, int mostFromOne = MostFromOne)
    {
        var opened = new UdpPort(rooms, sealSecret is null ? null : new ServerSeal(sealSecret), mostFromOne);
        IPAddress v4 = onlyThisMachine ? IPAddress.Loopback : IPAddress.Any;
        IPAddress v6 = onlyThisMachine ? IPAddress.IPv6Loopback : IPAddress.IPv6Any;
        bool isUsual = port == 0 && !(onlyThisMachine && sealSecret is not null);
        IEnumerable<int> ports = isUsual ? Enumerable.Range(FirstPort, PortsTried) : [port];
        if (!ports.Any(candidate => opened._net.StartInManualMode(v4, v6, candidate)))
            throw new IOException("no free port to let other players in");
        rooms.Door = opened;
        return opened;
    }

    /// <summary>Goes to a room elsewhere. Returns at once; the link closes if nobody answers.</summary>
    /// <param name="key">Comes with the ticket of a server's room. Within a local network packets aren't sealed.</param>
    public static Link Connect(IPEndPoint address, PacketKey? key = null)
    {
        // Each connection has its own port: the library would take a second one to the same address for the first.
        var port = new UdpPort(null, key is null ? null : new PlayerSeal(key));
        var link = new UdpLink(port);
        if (port._net.Start())
            port._listener.Add(link, () => port._net.Connect(address, Listener.Key));
        else
            link.Close("no network");
        return link;
    }

    public void Dispose() => _net.Stop();

    /// <summary>Hands on what has come since the last time.</summary>
    internal void Receive()
    {
        long start = _net.Statistics.PacketsReceived,
            before;
        // A malformed packet can make the library throw, and then it leaves those behind it for the next call.
        do
        {
            before = _net.Statistics.PacketsReceived;
            _net.PollEvents();
        } while (_net.Statistics.PacketsReceived > before && before - start < MostPackets);
    }

    /// <summary>Sends what waits, with as many messages in a packet as fit.</summary>
    internal void Send()
    {
        float passed = (float)_sinceSent.Elapsed.TotalMilliseconds;
        _sinceSent.Restart();
        _net.ManualUpdate(passed);
    }

    /// <summary>It writes to the console, also when a port is merely taken.</summary>
    internal static void SilenceLibrary() => NetDebug.Logger = new Silent();

    private sealed class Silent : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] args) { }
    }

    private sealed class Listener(RoomHost? rooms, ServerSeal? seal, int mostFromOne) : INetEventListener
    {
        public const string Key = "movaria";

        private readonly Lock _lock = new();
        private readonly Dictionary<string, int> _connected = [];

        /// <summary>Two games on one machine meet, even if its address is none of a home network.</summary>
        private readonly HashSet<IPAddress> _own = rooms is null || seal is not null ? [] : [.. LanSearch.FindOwn().Select(own => own.Address)];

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
            IPEndPoint from = request.RemoteEndPoint;
            if (rooms is null || Net!.ConnectedPeersCount >= MostConnections || !IsWelcome(from.Address) || seal?.Open(from) == false)
                request.Reject();
            else if (request.AcceptIfKey(Key) is null)
                seal?.Close(from);
        }

        /// <summary>What isn't sealed stays within the local network.</summary>
        private bool IsWelcome(IPAddress address)
        {
            if (address.IsIPv4MappedToIPv6)
                address = address.MapToIPv4();
            lock (_lock)
            {
                bool isFree = IPAddress.IsLoopback(address) || _connected.GetValueOrDefault(UdpLink.NetworkOf(address)) < mostFromOne;
                return isFree && (seal is not null || UdpLink.IsLocal(address) || _own.Contains(address));
            }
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

                string network = UdpLink.NetworkOf(peer.Address);
                _connected[network] = _connected.GetValueOrDefault(network) + 1;
            }

            var link = new UdpLink();
            peer.Tag = link;
            link.Connected(peer);
            rooms!.Accept(link);
        }

        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
        {
            seal?.Close(peer);
            lock (_lock)
            {
                string network = UdpLink.NetworkOf(peer.Address);
                if (_connected.TryGetValue(network, out int count) && count > 1)
                    _connected[network] = count - 1;
                else
                    _connected.Remove(network);
            }

            bool hasReason = info.AdditionalData is { AvailableBytes: > 0 and < 100 };
            string reason =
                hasReason ? Encoding.UTF8.GetString(info.AdditionalData.GetRemainingBytesSpan())
                // A host who leaves closes his port, which tells all players at once and gives no reason.
                : rooms is null && info.Reason == DisconnectReason.RemoteConnectionClose ? Link.RoomClosed
                : info.Reason.ToString();
            (peer.Tag as UdpLink)?.Closed(reason);
        }

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method) =>
            (peer.Tag as UdpLink)?.Arrive(channel, reader.GetRemainingBytesSpan());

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
