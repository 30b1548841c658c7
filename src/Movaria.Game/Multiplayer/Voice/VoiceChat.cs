using Movaria.Game.Audio;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Session;
using Movaria.Session.Wire;
using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Speech;

namespace Movaria.Game.Multiplayer.Voice;

/// <summary>Lets everybody in the session hear what the player says, wherever they are, and him the others.</summary>
internal sealed class VoiceChat : IDisposable
{
    /// <summary>Over horns and engines.</summary>
    private static readonly PlayOptions Heard = new() { Volume = 4, Priority = 10 };

    private readonly IMicrophone _microphone;
    private readonly SpeechDesk _desk;
    private readonly AudioEngine _mixer;
    private readonly Log _log;
    private readonly Dictionary<PlayerId, (SpeechSource Source, VoiceHandle Voice)> _speakers = [];

    /// <summary>With who they are: if the host leaves, the others meet again in a new room and have other numbers there.</summary>
    private readonly Dictionary<PlayerId, string> _muted = [];

    /// <summary>Those who were muted and aren't here: they have left, or haven't come from the last room yet.</summary>
    private readonly HashSet<string> _missing = [];
    private NetSession? _session;
    private string _room = "";
    private byte _number;

    public VoiceChat(NetworkSessionManager sessions, IMicrophone microphone, SoundModule sound, Log log)
    {
        (_microphone, _desk, _mixer, _log) = (microphone, new SpeechDesk(microphone), sound.Mixer, log);
        sessions.Joined += Begin;
    }

    /// <summary>Records and sends: while the player holds the key.</summary>
    public bool IsTransmitting
    {
        get => _desk.IsRecording;
        set => _desk.IsRecording = value && _session is { State: SessionState.Joined };
    }

    public bool IsSpeaking(PlayerId player) => _speakers.TryGetValue(player, out var speaker) && speaker.Source.IsSpeaking;

    public bool IsMuted(PlayerId player) => _muted.ContainsKey(player);

    /// <summary>The player doesn't want to hear him in this session.</summary>
    public void SetMuted(PlayerId player, bool isMuted)
    {
        if (_session?.Find(player) is not { } known)
            return;
        if (!isMuted)
            _muted.Remove(player);
        else if (_muted.TryAdd(player, known.Key))
            Forget(player);
    }

    /// <summary>Asking the system can take longer than a frame has.</summary>
    public Task<bool> LookForMicrophone() => Task.Run(() => _microphone.IsThere);

    /// <summary>In each frame.</summary>
    public void Send()
    {
        while (_desk.TryTake(out byte[]? packet))
            _session?.SendLoose(new Speech(_number++, packet!));
    }

    public void Dispose() => _desk.Dispose();

    private void Begin(NetSession session)
    {
        if (session.RoomName == _room)
            _missing.UnionWith(_muted.Values);
        else
            _missing.Clear();
        _muted.Clear();
        (_session, _room) = (session, session.RoomName);
        _log.Info($"VoiceClient: {session.LocalPlayer}");
        session.PlayerJoined += player =>
        {
            foreach (var (number, who) in _muted)
            {
                // He may come back with another number, and somebody else may have got his.
                if (number == player.Id || session.Find(number) is null)
                {
                    _muted.Remove(number);
                    _missing.Add(who);
                }
            }

            MuteAgain(player);
        };
        foreach (var player in session.Players)
            MuteAgain(player);
        session.On<Speech>(Hear);
        session.PlayerLeft += (player, _) => Forget(player.Id);
        session.Closed += _ =>
        {
            _desk.IsRecording = false;
            foreach (var speaker in _speakers.Keys.ToList())
                Forget(speaker);
        };
    }

    private void Hear(PlayerId sender, Speech speech)
    {
        if (IsMuted(sender))
            return;
        if (!_speakers.TryGetValue(sender, out var speaker))
        {
            var source = new SpeechSource();
            _speakers[sender] = speaker = (source, _mixer.Play(source, AudioManager.Instance.Configuration.Sound.Group, Heard));
        }

        _desk.Hear(speaker.Source, speech.Number, speech.Packet);
    }

    private void MuteAgain(Player player)
    {
        if (_missing.Remove(player.Key))
            _muted[player.Id] = player.Key;
    }

    private void Forget(PlayerId player)
    {
        if (_speakers.Remove(player, out var speaker))
            _mixer.Stop(speaker.Voice);
    }

    /// <param name="Number">Counts the speaker's packets: they may get lost, or overtake each other.</param>
    private readonly record struct Speech(byte Number, byte[] Packet) : ICall<Speech>
    {
        static ushort ICall<Speech>.Number => 3;

        public static Speech Read(ref WireReader reader) => new(reader.Byte(), reader.Block(SpeechCodec.LongestPacket).ToArray());

        public void Write(WireWriter writer)
        {
            writer.Byte(Number);
            writer.Block(Packet);
        }
    }
}
