using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using LiteNetLib;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;

namespace Movaria.Session.Links;

public sealed record FoundRoom(IPEndPoint Address, RoomInfo Room);

/// <summary>Finds open rooms in the local network.</summary>
public sealed class LanSearch : IDisposable
{
    private const uint Question = 0x3F56_4F4D;

    // The question is as long as the answer may be: nobody can use a game to flood a third one with answers.
    private const int Length = 508;

    private readonly Dictionary<(IPEndPoint, string), FoundRoom> _found = [];
    private readonly EventBasedNetListener _listener = new();
    private readonly NetManager _net;
    private readonly string _gameVersion;
    private readonly IPAddress[] _asked;

    static LanSearch() => UdpPort.SilenceLibrary();

    /// <param name="onlyThisMachine">Nobody else is asked: for tests.</param>
    public LanSearch(string gameVersion, bool onlyThisMachine = false)
    {
        // A machine without a network has no broadcast, and may still run two games.
        (_gameVersion, _asked) = (gameVersion, [IPAddress.Loopback, .. onlyThisMachine ? [] : FindNetworks()]);
        _net = new NetManager(_listener)
        {
            UnconnectedMessagesEnabled = true,
            AutoRecycle = true,
            IPv6Enabled = false,
        };
        _listener.NetworkReceiveUnconnectedEvent += (from, reader, _) => Read(from, reader.GetRemainingBytesSpan());
        _listener.ConnectionRequestEvent += request => request.Reject();
        _net.Start();
    }

    /// <summary>What has been answered since the last question.</summary>
    public IReadOnlyCollection<FoundRoom> Found => _found.Values;

    /// <param name="name">Finds a private room, too: whoever knows its name may see it.</param>
    /// <param name="leastLot">A room that is just being opened answers only if its <see cref="RoomHost.Lot"/> is at least this.</param>
    public void Ask(string name = "", uint leastLot = RoomHost.Settled)
    {
        _found.Clear();
        var writer = new WireWriter();
        writer.UInt(Question);
        writer.Byte(Limits.ProtocolVersion);
        writer.Text(_gameVersion);
        writer.Text(name);
        writer.UInt(leastLot);
        writer.Raw(new byte[Length - writer.Length]);
        byte[] question = writer.Written.ToArray();
        for (int port = UdpPort.FirstPort; port < UdpPort.FirstPort + UdpPort.PortsTried; port++)
        {
            foreach (IPAddress network in _asked)
                _net.SendUnconnectedMessage(question, new IPEndPoint(network, port));
        }
    }

    /// <summary>Takes the answers that have come; call it once a frame.</summary>
    public void Update() => _net.PollEvents();

    public void Dispose() => _net.Stop();

    internal static byte[]? Answer(ReadOnlySpan<byte> question, RoomHost host)
    {
        string name;
        try
        {
            var reader = new WireReader(question);
            if (
                question.Length != Length
                || reader.UInt() != Question
                || reader.Byte() != Limits.ProtocolVersion
                || reader.Text(64) != host.GameVersion
            )
                return null;
            name = reader.Text(Limits.RoomNameLength);
            if (host.Lot < reader.UInt())
                return null;
        }
        catch (BadMessageException)
        {
            return null;
        }

        var writer = new WireWriter();
        foreach (RoomInfo room in host.List(name))
        {
            var entry = new WireWriter();
            Write(entry, room);
            if (writer.Length + entry.Length <= Length)
                writer.Raw(entry.Written);
        }

        return writer.Length == 0 ? null : writer.Written.ToArray();
    }

    /// <summary>
    /// The broadcast address of each network that this machine is in. The general one goes only where the default route
    /// leads: into a VPN, or nowhere if two machines have nothing but a cable between them.
    /// </summary>
    private static IEnumerable<IPAddress> FindNetworks()
    {
        foreach (UnicastIPAddressInformation own in FindOwn())
        {
            if (own.Address.AddressFamily != AddressFamily.InterNetwork || IPAddress.IsLoopback(own.Address))
                continue;
            byte[] address = own.Address.GetAddressBytes(),
                mask = own.IPv4Mask.GetAddressBytes();
            yield return new IPAddress([.. address.Zip(mask, (part, covered) => (byte)(part | ~covered))]);
        }
    }

    /// <summary>This machine's own addresses.</summary>
    internal static IEnumerable<UnicastIPAddressInformation> FindOwn() =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(card => card.OperationalStatus != OperationalStatus.Down)
            .SelectMany(card => card.GetIPProperties().UnicastAddresses);

    private static void Write(WireWriter writer, RoomInfo room)
    {
        writer.Text(room.Name);
        writer.Byte((byte)room.Players);
        writer.Byte((byte)room.MaxPlayers);
        writer.Bool(room.HasPassword);
        writer.Byte((byte)room.Properties.Count);
        foreach ((string key, string value) in room.Properties)
        {
            writer.Text(key);
            writer.Text(value);
        }
    }

    private void Read(IPEndPoint from, ReadOnlySpan<byte> answer)
    {
        try
        {
            var reader = new WireReader(answer);
            while (reader.Left > 0)
            {
                string name = reader.Text(64);
                int players = reader.Byte();
                int most = reader.Byte();
                bool hasPassword = reader.Bool();
                var properties = new Dictionary<string, string>();
                for (int count = reader.Byte(); count > 0; count--)
                    properties[reader.Text(Limits.PropertyLength)] = reader.Text(Limits.PropertyLength);
                _found[(from, name)] = new FoundRoom(from, new RoomInfo(name, properties, players, most, hasPassword));
            }
        }
        catch (BadMessageException)
        {
            // Something else lives on that port.
        }
    }
}
