using System.Text;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Chat;

/// <param name="Seat">The seat of the player who wrote it, which gives his colour.</param>
internal sealed record ChatEntry(string Name, int Seat, string Message);

/// <summary>Short messages that everybody in the session sees.</summary>
internal sealed class TextChatManager
{
    /// <summary>Letters that a player can type.</summary>
    public const int MessageLength = 200;

    private const int History = 100;

    /// <summary>Masked words are longer than what they hide.</summary>
    private const int LongestMasked = 400;

    private const int MostBytes = 850;

    /// <summary>One in a second, on average. What was written while a connection was lost arrives together.</summary>
    private const int LinesAtOnce = 5,
        LinesHeardAtOnce = 10;

    private readonly NetworkSessionManager _sessions;
    private readonly NetworkPlayerSpawner _players;
    private readonly BadWordsFilter _filter;
    private readonly VoiceChat _voices;
    private readonly SessionEvents _events;
    private readonly List<ChatEntry> _entries = [],
        _unsent = [];

    /// <summary>When the next line of the player may go out, after he has written too fast.</summary>
    private double _nextTurn;

    /// <summary>For each of the others, the time at which he would have sent all his lines if he had sent one a second.</summary>
    private readonly Dictionary<PlayerId, double> _busyUntil = [];

    public TextChatManager(
        NetworkSessionManager sessions,
        NetworkPlayerSpawner players,
        BadWordsFilter filter,
        VoiceChat voices,
        SessionEvents events
    )
    {
        (_sessions, _players, _filter, _voices, _events) = (sessions, players, filter, voices, events);
        sessions.Joined += Begin;
        sessions.Left += _entries.Clear;
        sessions.Left += _unsent.Clear;
    }

    public event Action<ChatEntry>? Received;

    /// <summary>The latest, oldest first.</summary>
    public IReadOnlyList<ChatEntry> Entries => _entries;

    /// <summary>The player's own lines whose turn is still to come.</summary>
    public IReadOnlyList<ChatEntry> Unsent => _unsent;

    /// <summary>
    /// Also shows it here. Blanks alone are no message. Who writes faster than the others' games listen has his next lines
    /// sent one a second.
    /// </summary>
    public void SetMessage(string message)
    {
        string masked = _filter.FilterBadWords(message);
        if (string.IsNullOrWhiteSpace(masked) || _sessions.Runner is not { } session)
            return;

        masked = masked[..Math.Min(masked.Length, LongestMasked)];
        while (Encoding.UTF8.GetByteCount(masked) > MostBytes)
            masked = masked[..^8];
        _events.SocialInteraction(SessionEvents.CHAT);
        double turn = Math.Max(_nextTurn, session.Now - (LinesAtOnce - 1));
        _nextTurn = turn + 1;
        if (turn > session.Now && _players.LocalPlayer is { } writer)
            SendLater(new ChatEntry(writer.Nickname, writer.ColorCode, masked), (float)(turn - session.Now)).Forget();
        else
            session.Send(To.All, new ChatLine(masked));
    }

    private async Task SendLater(ChatEntry line, float seconds)
    {
        _unsent.Add(line);
        await Wait.RealSeconds(seconds);
        // The player may have left the room meanwhile.
        if (_unsent.Remove(line))
            _sessions.Runner?.Send(To.All, new ChatLine(line.Message));
    }

    private void Begin(NetSession session)
    {
        _busyUntil.Clear();
        _nextTurn = 0;
        session.On<ChatLine>(
            (sender, line) =>
            {
                if (sender == session.LocalPlayer || MaySpeak(session, sender))
                    Take(sender, line);
            }
        );
    }

    private bool MaySpeak(NetSession session, PlayerId writer)
    {
        double busy = Math.Max(_busyUntil.GetValueOrDefault(writer), session.Now);
        if (busy > session.Now + LinesHeardAtOnce - 1)
            return false;
        _busyUntil[writer] = busy + 1;
        return true;
    }

    // The name is that of the true sender, whatever the message says.
    private void Take(PlayerId sender, ChatLine line)
    {
        if (_voices.IsMuted(sender) || _players.Find(sender) is not { } writer)
            return;

        // His own game has masked it, unless he has changed it.
        string message = _filter.ContainsBadWords(line.Message) ? _filter.FilterBadWords(line.Message) : line.Message;
        var entry = new ChatEntry(writer.Nickname, writer.ColorCode, message);
        if (_entries.Count == History)
            _entries.RemoveAt(0);
        _entries.Add(entry);
        Received?.Invoke(entry);
    }

    private readonly record struct ChatLine(string Message) : ICall<ChatLine>
    {
        public static ushort Number => 2;

        public static ChatLine Read(ref WireReader reader) => new(reader.Text(LongestMasked));

        public void Write(WireWriter writer) => writer.Text(Message);
    }
}
