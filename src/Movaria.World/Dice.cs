namespace Movaria;

/// <summary>Random numbers that depend only on their seed, so a city and its traffic are the same on every machine.</summary>
public struct Dice(int seed)
{
    private uint _state = (uint)seed * 2654435761u + 0x9E3779B9u;

    /// <summary>Numbers of its own for each cell of a grid.</summary>
    public static Dice At(int x, int z, int seed)
    {
        var dice = new Dice(x * 7919 + z * 104729 + seed);
        // The first numbers of neighbouring cells would form stripes.
        _ = (dice.Next(), dice.Next());
        return dice;
    }

    /// <summary>From 0 to just under 1.</summary>
    public float Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return (_state >> 8) / 16777216f;
    }

    public float Between(float low, float high) => low + (high - low) * Next();

    public int Whole(int low, int high) => low + (int)(Next() * (high - low + .9999f));

    public int Below(int count) => Math.Min((int)(Next() * count), count - 1);

    public bool Chance(float probability) => Next() < probability;

    public T Pick<T>(IReadOnlyList<T> options) => options[Below(options.Count)];
}
