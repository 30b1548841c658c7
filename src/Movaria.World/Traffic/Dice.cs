namespace Movaria.Traffic;

/// <summary>A small random source that gives the same numbers for the same seed on every machine.</summary>
public struct Dice(ulong seed)
{
    private ulong _state = seed * 0x9E3779B97F4A7C15 + 0xD1B54A32D192ED03;

    public uint Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 7;
        _state ^= _state << 17;
        return (uint)(_state >> 32);
    }

    public float Share() => (Next() >> 8) * (1f / (1 << 24));

    public float Between(float low, float high) => low + (high - low) * Share();

    public int Below(int count) => (int)((ulong)Next() * (ulong)count >> 32);
}
