using Movaria.Sound.Effects;

namespace Movaria.Sound.Mixing;

/// <summary>One branch of the mixer: voices and child groups flow through its effects into its parent.</summary>
public sealed class MixGroup
{
    private readonly float[] _parameters = new float[MixParameters.Count];
    private readonly SweepFilter _filter = new();
    private readonly Compressor _compressor = new();
    private readonly Reverb? _reverb;
    private readonly Limiter? _limiter;
    private float _playerVolume;
    private float _gain = -1f;
    private float _wet;
    private int _quietBlocks;

    internal MixGroup(string name, MixGroup? parent, int index, Reverb? reverb, bool limited)
    {
        Name = name;
        Parent = parent;
        Index = index;
        _reverb = reverb;
        _limiter = limited ? new Limiter() : null;
        for (int i = 0; i < _parameters.Length; i++)
            _parameters[i] = MixParameters.Neutral((MixParameter)i);
    }

    public string Name { get; }
    public MixGroup? Parent { get; }
    internal int Index { get; }
    internal float[] Buffer { get; } = new float[AudioFormat.BlockFrames * 2];
    internal bool HasInput { get; set; }

    /// <summary>The player's own setting in dB. Snapshots never touch it.</summary>
    public float PlayerVolume
    {
        get => Volatile.Read(ref _playerVolume);
        set => Volatile.Write(ref _playerVolume, value);
    }

    /// <summary>Speeds up or slows down all voices in and below this group. Game thread only.</summary>
    public float Pitch { get; set; } = 1;

    internal float TotalPitch => Pitch * (Parent?.TotalPitch ?? 1);

    public float this[MixParameter parameter]
    {
        get => Volatile.Read(ref _parameters[(int)parameter]);
        set => Volatile.Write(ref _parameters[(int)parameter], value);
    }

    /// <summary>Audio thread.</summary>
    internal void Process(int frames)
    {
        var block = Buffer.AsSpan(0, frames * 2);
        float wetTarget = Decibels.ToGain(this[MixParameter.Reverb]);

        // Rooms and filters ring on for a while after the last input; then the group costs nothing.
        _quietBlocks = HasInput ? 0 : _quietBlocks + 1;
        if (_quietBlocks > 4 * AudioFormat.SampleRate / AudioFormat.BlockFrames && _limiter == null)
        {
            _gain = -1f; // the next sound starts at the level that holds by then
            return;
        }

        _filter.Process(block, this[MixParameter.LowPass]);
        if (this[MixParameter.Compressor] < 0f)
            _compressor.Process(block, this[MixParameter.Compressor]);
        if (_reverb != null && (wetTarget > 0f || _wet > 0.0005f))
        {
            _wet += (wetTarget - _wet) * 0.1f;
            _reverb.Process(block, _wet);
        }

        float target = Decibels.ToGain(this[MixParameter.Volume] + PlayerVolume);
        if (_gain < 0f)
            _gain = target;
        float step = (target - _gain) * 0.25f / frames; // settles in about 20 ms
        float peak = 0f;
        for (int i = 0; i < block.Length; i += 2)
        {
            _gain += step;
            block[i] *= _gain;
            block[i + 1] *= _gain;
            peak = MathF.Max(peak, MathF.Max(MathF.Abs(block[i]), MathF.Abs(block[i + 1])));
        }
        _limiter?.Process(block);

        if (Parent == null)
            return;
        var parent = Parent.Buffer;
        for (int i = 0; i < block.Length; i++)
            parent[i] += block[i];
        if (peak > 1e-6f)
            Parent.HasInput = true;
    }
}
