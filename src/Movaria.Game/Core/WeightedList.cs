namespace Movaria.Game.Core;

/// <summary>Draws items by chance, each in proportion to its weight.</summary>
/// <param name="random">For draws that can be repeated; without it they differ from run to run.</param>
public sealed class WeightedList<T>(Random? random = null)
{
    private readonly List<(double AccumulatedWeight, double Weight, T Item)> _entries = [];
    private readonly Random _random = random ?? new Random();
    private double _accumulatedWeight;

    public bool IsEmpty() => _entries.Count == 0;

    public void AddEntry(T item, double weight)
    {
        _accumulatedWeight += weight;
        _entries.Add((_accumulatedWeight, weight, item));
    }

    public void Clear()
    {
        _entries.Clear();
        _accumulatedWeight = 0;
    }

    /// <summary>The share, from 0 to 1, of the first entry with this item.</summary>
    public float GetPercentage(T item)
    {
        int index = _entries.FindIndex(entry => EqualityComparer<T>.Default.Equals(entry.Item, item));
        return index < 0 || _accumulatedWeight == 0 ? 0 : (float)(_entries[index].Weight / _accumulatedWeight);
    }

    /// <summary>The type's default if there is nothing to draw.</summary>
    public T? GetRandom()
    {
        double drawn = _random.NextDouble() * _accumulatedWeight;
        foreach (var entry in _entries)
        {
            if (entry.AccumulatedWeight >= drawn)
                return entry.Item;
        }

        return default;
    }
}
