using System.Net;
using Movaria.Session.Links;

namespace Movaria.Session.Rooms;

/// <summary>
/// Host migration: when the game that held the room is gone, whoever was there longest opens the room anew, and the
/// others look for it. Everyone brings his own objects along, so nothing has to be handed over.
/// </summary>
public sealed class Reunion : IDisposable
{
    /// <summary>So long each player gets to open the room before the next one tries.</summary>
    private const double Turn = 1.5;

    /// <summary>The room may still be there, if only this player had lost it: he asks before he opens another.</summary>
    private const double FirstAnswer = 0.4;

    /// <summary>A lost connection may have taken ten seconds to notice, and nobody waits longer than fifteen.</summary>
    public const float LongestSeconds = 4.5f;

    private const double AskAgainAfter = 0.5;

    private readonly NetSession _ended;
    private readonly SessionOptions _options;
    private readonly bool _onlyThisMachine;
    private readonly LanSearch _search;
    private readonly int _place;
    private readonly Task<RoomOptions> _room;
    private readonly double _start;
    private double _nextQuestion;

    /// <param name="ended">The session whose connection was lost.</param>
    /// <param name="options">The same as for that session.</param>
    public Reunion(NetSession ended, SessionOptions options, double now, bool onlyThisMachine = false)
    {
        (_ended, _options, _onlyThisMachine, _start) = (ended, options, onlyThisMachine, now);
        _search = new LanSearch(options.GameVersion);
        _place = PlaceOf(ended);
        // Hashing the password would hold up a frame.
        _room = Task.Run(() => Describe(ended, options));
    }

    /// <summary>The room, if it is in this game now. Whoever asked for the reunion has to close it.</summary>
    public HostedRoom? Opened { get; private set; }

    public bool HasFailed { get; private set; }

    /// <summary>Whose turn it is to open the room: 0 for the one who was there longest, after the host.</summary>
    public static int PlaceOf(NetSession ended) =>
        // The first one held the room; whether his leaving was still told, before the room fell silent, differs.
        ended.Players.Count(player => player.Id.Number > 1 && player.Id.Number < ended.LocalPlayer.Number);

    /// <summary>The same room once more: as private, as large, and with the same password.</summary>
    public static RoomOptions Describe(NetSession ended, SessionOptions options) =>
        new()
        {
            Name = ended.RoomName,
            Properties = ended.RoomProperties,
            Conditions = ended.RoomConditions,
            IsPrivate = ended.IsPrivate,
            MaxPlayers = ended.MaxPlayers,
            Lock = options.Password == "" ? null : RoomLock.For(options.Password),
        };

    /// <summary>Call it once a frame until it gives a way into the room, or has failed.</summary>
    public Link? Update(double now)
    {
        if (HasFailed)
            return null;
        _search.Update();
        if (_search.Found.FirstOrDefault(found => found.Room.Name == _ended.RoomName) is { } found)
            return UdpPort.Connect(found.Address);

        double passed = now - _start;
        if (passed >= FirstAnswer + _place * Turn && _room.IsCompletedSuccessfully)
            return Open(_room.Result);

        if (now >= _nextQuestion)
        {
            _nextQuestion = now + AskAgainAfter;
            if (!_onlyThisMachine)
                _search.Ask(name: _ended.RoomName);
            _search.Ask(IPAddress.Loopback, _ended.RoomName);
        }

        HasFailed = passed > LongestSeconds;
        return null;
    }

    public void Dispose() => _search.Dispose();

    private Link? Open(RoomOptions room)
    {
        try
        {
            Opened = new HostedRoom(_options.GameVersion, room, onlyThisMachine: _onlyThisMachine);
            return Opened.Enter();
        }
        catch (IOException)
        {
            // Without a free port the next one has to do it.
            HasFailed = true;
            return null;
        }
    }
}
