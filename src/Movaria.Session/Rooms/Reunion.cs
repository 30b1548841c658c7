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
    private const double Turn = 4;

    private const double AskAgainAfter = 0.5;

    private readonly NetSession _ended;
    private readonly SessionOptions _options;
    private readonly bool _onlyThisMachine;
    private readonly LanSearch _search;
    private readonly int _place;
    private readonly double _start;
    private double _nextQuestion;

    /// <param name="ended">The session whose connection was lost.</param>
    /// <param name="options">The same as for that session.</param>
    public Reunion(NetSession ended, SessionOptions options, double now, bool onlyThisMachine = false)
    {
        (_ended, _options, _onlyThisMachine, _start) = (ended, options, onlyThisMachine, now);
        _search = new LanSearch(options.GameVersion);
        // The first one held the room; whether his leaving was still told, before the room fell silent, differs.
        _place = ended.Players.Count(player => player.Id.Number > 1 && player.Id.Number < ended.LocalPlayer.Number);
    }

    /// <summary>The room, if it is in this game now. Whoever asked for the reunion has to close it.</summary>
    public HostedRoom? Opened { get; private set; }

    public bool HasFailed { get; private set; }

    /// <summary>Call it once a frame until it gives a way into the room, or has failed.</summary>
    public Link? Update(double now)
    {
        if (HasFailed)
            return null;
        _search.Update();
        if (_search.Found.FirstOrDefault(found => found.Room.Name == _ended.RoomName) is { } found)
            return UdpPort.Connect(found.Address);

        double passed = now - _start;
        if (_place >= 0 && passed >= _place * Turn)
        {
            Opened = new HostedRoom(
                _options.GameVersion,
                new RoomOptions
                {
                    Name = _ended.RoomName,
                    Properties = _ended.RoomProperties,
                    IsPrivate = _ended.IsPrivate,
                    MaxPlayers = _ended.MaxPlayers,
                    Lock = _options.Password == "" ? null : RoomLock.For(_options.Password),
                },
                onlyThisMachine: _onlyThisMachine
            );
            return Opened.Enter();
        }

        if (now >= _nextQuestion)
        {
            _nextQuestion = now + AskAgainAfter;
            _search.Ask(_onlyThisMachine ? IPAddress.Loopback : null, _ended.RoomName);
        }

        HasFailed = passed > Turn * 4;
        return null;
    }

    public void Dispose() => _search.Dispose();
}
