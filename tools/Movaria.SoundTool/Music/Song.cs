using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music;

/// <summary>A piece of music: subclasses write the notes, this class plays, mixes and masters them.</summary>
public abstract class Song
{
    /// <summary>Loudness that streaming services use too, so no song jumps out.</summary>
    public const float TargetLoudness = -14f;

    /// <summary>What may ring on after the last bar; the second half of it fades.</summary>
    protected virtual double TailSeconds => 5.0;

    private readonly List<Track> _tracks = [];
    private Track? _kick;

    public abstract string Name { get; }
    public abstract double Tempo { get; }
    public abstract int Bars { get; }

    public virtual int BeatsPerBar => 4;

    /// <summary>0 is straight; 0.33 delays every second step to a full shuffle.</summary>
    protected virtual double Swing => 0;

    /// <summary>The step that swings: 0.25 sixteenths, 0.5 eighths.</summary>
    protected virtual double SwingStep => 0.25;

    /// <summary>The last beats grow longer, as when a band looks at each other to end together.</summary>
    protected virtual double SlowingBeats => 0;

    /// <summary>A loop carries its last echoes over into its beginning.</summary>
    public virtual bool Loops => false;

    protected virtual float RoomSeconds => 2.2f;

    /// <summary>Length of the small room around the drums.</summary>
    protected virtual float DrumRoomSeconds => 0.45f;

    /// <summary>How the finished mix is spread from deep to high.</summary>
    protected virtual Tonality Tonality => Tonality.Pop;

    public double Seconds => SecondsAt(Bars * BeatsPerBar);

    protected abstract void Compose();

    protected Track Add(Track track)
    {
        _tracks.Add(track);
        return track;
    }

    /// <summary>The track that pushes the others down.</summary>
    protected Track AddKick(Track track) => _kick = Add(track);

    /// <summary>Where a beat falls in time, with swing and the slower end.</summary>
    public double SecondsAt(double beat)
    {
        double pair = SwingStep * 2,
            start = Math.Floor(beat / pair + 1e-6) * pair,
            part = Math.Max(0, (beat - start) / SwingStep);
        double swung = start + SwingStep * (part < 1 ? part * (1 + Swing) : 1 + Swing + (part - 1) * (1 - Swing));
        double slowing = SlowingBeats > 0 ? Math.Max(0, swung - (Bars * BeatsPerBar - SlowingBeats)) : 0;
        return (swung + 0.035 * slowing * slowing) * 60.0 / Tempo;
    }

    public StereoBuffer Render()
    {
        if (_tracks.Count == 0)
            Compose();
        double length = Seconds + TailSeconds;
        var duck = DuckCurve(length);
        var parts = _tracks
            .AsParallel()
            .AsOrdered()
            .Select(
                (track, i) =>
                {
                    var sound = track.Render(this, length, (uint)i + 1);
                    if (track.Duck > 0f)
                        Apply(sound, duck, track.Duck);
                    return sound;
                }
            )
            .ToArray();

        var dry = new StereoBuffer(length);
        var room = new StereoBuffer(length);
        var echo = new StereoBuffer(length);
        var drumRoom = new StereoBuffer(length);
        for (int i = 0; i < parts.Length; i++)
        {
            dry.Add(parts[i]);
            if (_tracks[i].Reverb > 0f)
                room.Add(parts[i], 0.018, _tracks[i].Reverb);
            if (_tracks[i].Ambience > 0f)
                drumRoom.Add(parts[i], 0.006, _tracks[i].Ambience);
            if (_tracks[i].Echo > 0f)
                echo.Add(parts[i], 0, _tracks[i].Echo);
        }
        var echoes = Echoes(echo);
        room.Add(echoes, 0, 0.35f);
        dry.Add(echoes).Add(WetOnly(room, RoomSeconds, 1.1f)).Add(WetOnly(drumRoom, DrumRoomSeconds, 0.45f));

        if (Loops)
            dry.FoldTail(Seconds);
        var master = Mastering.Master(dry, TargetLoudness, Tonality, Loops);
        return Loops ? master : master.Shape(time => Math.Clamp((float)((length - time) / (TailSeconds * 0.5)), 0f, 1f)).Trim(-54f);
    }

    private static StereoBuffer WetOnly(StereoBuffer send, float seconds, float size)
    {
        var filtered = send.Filter(Biquad.HighPass(220f)).Filter(Biquad.LowPass(7000f));
        var wet = new StereoBuffer(filtered.Seconds).Add(filtered).Room(seconds, 1f, 0.35f, size);
        return wet.Add(filtered, 0, -1f);
    }

    /// <summary>Dotted eighths, jumping from side to side and getting duller.</summary>
    private StereoBuffer Echoes(StereoBuffer send)
    {
        int delay = (int)(0.75 * 60.0 / Tempo * AudioFormat.SampleRate);
        var output = new StereoBuffer(send.Seconds);
        float dullLeft = 0f,
            dullRight = 0f;
        for (int i = delay; i < send.Frames; i++)
        {
            dullLeft += ((send.Left[i - delay] + send.Right[i - delay]) * 0.5f + output.Right[i - delay] * 0.48f - dullLeft) * 0.32f;
            dullRight += (output.Left[i - delay] * 0.85f - dullRight) * 0.5f;
            output.Left[i] = dullLeft;
            output.Right[i] = dullRight;
        }
        return output.Filter(Biquad.HighPass(260f));
    }

    private float[] DuckCurve(double seconds)
    {
        var curve = new float[AudioFormat.Frames(seconds)];
        if (_kick == null)
            return curve;
        double recovery = 0.62 * 60.0 / Tempo;
        foreach (double beat in _kick.Notes.Select(note => note.Beat))
        {
            int start = (int)(SecondsAt(beat) * AudioFormat.SampleRate);
            int count = (int)(recovery * AudioFormat.SampleRate);
            for (int i = 0; i < count && start + i < curve.Length; i++)
            {
                float part = (float)i / count;
                float depth = MathF.Min(1f, i / 200f) * (1f - part) * (1f - part);
                curve[start + i] = MathF.Max(curve[start + i], depth);
            }
        }
        return curve;
    }

    private static void Apply(StereoBuffer sound, float[] duck, float amount)
    {
        for (int i = 0; i < sound.Frames; i++)
        {
            float gain = 1f - amount * duck[i];
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
        }
    }
}
