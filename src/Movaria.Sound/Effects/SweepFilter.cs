namespace Movaria.Sound.Effects;

/// <summary>Stereo low-pass and high-pass whose cutoffs glide, so that menus can muffle the game without zipper noise.</summary>
public sealed class SweepFilter
{
    public const float OpenLowPass = 20000f;
    public const float OpenHighPass = 10f;

    private const int StepFloats = 2 * 16;

    private Side _low,
        _high;
    private float _lowPass = OpenLowPass;
    private float _highPass = OpenHighPass;

    public void Process(Span<float> stereo, float lowPass, float highPass)
    {
        // A cutoff that moves does so in small steps: a large one is heard as a click.
        for (; stereo.Length > StepFloats && (_lowPass != lowPass || _highPass != highPass); stereo = stereo[StepFloats..])
            Step(stereo[..StepFloats], lowPass, highPass);
        Step(stereo, lowPass, highPass);
    }

    private void Step(Span<float> stereo, float lowPass, float highPass)
    {
        Glide(ref _lowPass, lowPass);
        Glide(ref _highPass, highPass);
        bool cutsHighs = _lowPass < OpenLowPass * 0.95f,
            cutsLows = _highPass > OpenHighPass * 1.05f;
        if (cutsHighs)
            _low.Set(Biquad.LowPass(_lowPass));
        if (cutsLows)
            _high.Set(Biquad.HighPass(_highPass));
        _low.Process(stereo, cutsHighs);
        _high.Process(stereo, cutsLows);
    }

    // A share of the remaining way, in octaves, per step: about 20 ms to settle.
    private static void Glide(ref float current, float target)
    {
        if (MathF.Abs(current - target) > 0.01f * target)
            current *= MathF.Pow(target / current, 0.018f);
        else
            current = target;
    }

    /// <summary>A filter that costs nothing while it is open, and fades in over one block because it starts from rest.</summary>
    private struct Side
    {
        private Biquad _left,
            _right;
        private float _share;

        public void Set(Biquad design)
        {
            _left.Design(design);
            _right.Design(design);
        }

        public void Process(Span<float> stereo, bool engaged)
        {
            if (_share == 0f && !engaged)
                return;
            if (_share == 0f)
                (_left, _right) = (_left.AtRest(), _right.AtRest());
            float step = (engaged ? 1f : -1f) / AudioFormat.BlockFrames;
            for (int i = 0; i < stereo.Length; i += 2)
            {
                _share = Math.Clamp(_share + step, 0f, 1f);
                stereo[i] += (_left.Process(stereo[i]) - stereo[i]) * _share;
                stereo[i + 1] += (_right.Process(stereo[i + 1]) - stereo[i + 1]) * _share;
            }
        }
    }
}
