namespace Movaria.Sound.Synthesis;

/// <summary>Fast white noise. The same seed always gives the same sound.</summary>
public struct Noise(uint seed)
{
    private uint _state = seed * 747796405u + 2891336453u | 1u;

    /// <summary>-1 to 1.</summary>
    public float Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return (int)_state * (1f / 2147483648f);
    }

    /// <summary>0 to 1.</summary>
    public float Unit() => Next() * 0.5f + 0.5f;

    public float Between(float low, float high) => low + (high - low) * Unit();
}
