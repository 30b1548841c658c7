using Movaria.Roads.Network;

namespace Movaria.Traffic.Pedestrians;

/// <summary>Who is on a crossing, and who would like to be.</summary>
internal sealed class CrossingTraffic(Crossing crossing)
{
    public Crossing Crossing { get; } = crossing;

    /// <summary>Somebody stands at the kerb and may go as soon as the cars let them.</summary>
    public bool IsAskedFor { get; set; }

    /// <summary>Closed to cars by the game, for instance for a group of children.</summary>
    public bool IsHeld { get; set; }

    private const float GroupSeconds = 3;
    private const float CarsSeconds = 8;
    private const float PassedBy = 2.6f;
    private readonly List<Walker> _walking = new(32);
    private float _sinceStart = 100,
        _sinceEnd = 100;

    /// <summary>People cross in groups, so that the cars get their turn in between.</summary>
    public bool IsOpen => _walking.Count > 0 ? _sinceStart < GroupSeconds : _sinceEnd > CarsSeconds;

    /// <summary>Cars may drive on behind people who have passed them.</summary>
    /// <param name="path">Where the car crosses.</param>
    public bool Blocks(Vector3 path)
    {
        if (IsAskedFor || IsHeld)
            return true;
        foreach (var walker in _walking)
            if (Vector3.Dot(path - walker.Position, walker.Heading) > -PassedBy)
                return true;
        return false;
    }

    public void Enter(Walker walker)
    {
        if (_walking.Count == 0)
            _sinceStart = 0;
        _walking.Add(walker);
    }

    public void Leave(Walker walker)
    {
        _walking.Remove(walker);
        if (_walking.Count == 0)
            _sinceEnd = 0;
    }

    public void Advance(float seconds)
    {
        _sinceStart += seconds;
        _sinceEnd += seconds;
        IsAskedFor = false;
    }
}
