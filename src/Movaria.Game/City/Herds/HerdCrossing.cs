using Movaria.City.Plan;
using Movaria.Game.City.Traffic;
using Movaria.Traffic;

namespace Movaria.Game.City.Herds;

/// <summary>Keeps the traffic off the road while a herd walks across, and the herd off it until all who come can stop.</summary>
public sealed class HerdCrossing : Component
{
    private const float PlayerBraking = 4,
        HalfLength = 9,
        Shoulder = 1.2f;

    /// <summary>Seconds after which traffic goes on whatever the animals do.</summary>
    private const float LongestWait = 75;

    private readonly Obstacle _herd = new();
    private float _seconds;

    public required HerdController Controller { get; init; }

    public required Pasture Pasture { get; init; }

    /// <summary>Animals are about to cross: who can still stop for them does.</summary>
    public bool IsAnnounced { get; private set; }

    /// <summary>Everybody has stopped or can, so that the animals may step onto the road.</summary>
    public bool IsClosed { get; private set; }

    public bool HasAnimalsOnRoad
    {
        get
        {
            var animals = Controller.GetAnimals();
            for (int i = 0; i < animals.Count; i++)
            {
                if (IsOnRoad(animals[i].Position))
                    return true;
            }

            return false;
        }
    }

    protected override void OnCreated()
    {
        (_herd.Position, _herd.Heading) = (Pasture.Crossing, Pasture.Heading);
        (_herd.Length, _herd.Width) = (2 * HalfLength, Pasture.Width);
        Controller.HoldsBack = place => !IsClosed && IsOnRoad(place);
    }

    protected override void OnFixedStep()
    {
        if (!IsNeeded() || (_seconds += Time.Delta) > LongestWait)
        {
            Open();
            return;
        }

        if (!IsAnnounced)
        {
            IsAnnounced = _herd.IsExpected = true;
            CityMap.Instance.Traffic.Obstacles.Add(_herd);
        }

        if (!IsClosed && CanAllStop())
            (IsClosed, _herd.IsExpected) = (true, false);
    }

    protected override void OnDisabled() => Open();

    private bool CanAllStop()
    {
        var place = _herd.Outline;
        bool canPlayer =
            TrafficManager.InstanceOrNull?.Player is not { } player
            || !place.Touches(player.Outline.Swept(player.Speed * player.Speed / (2 * PlayerBraking) + player.Speed));
        return canPlayer && CityMap.Instance.Traffic.CanStopBefore(place);
    }

    private void Open()
    {
        _seconds = 0;
        if (!IsAnnounced)
            return;

        IsAnnounced = IsClosed = false;
        CityMap.InstanceOrNull?.Traffic.Obstacles.Remove(_herd);
    }

    /// <summary>Somebody is on the road, or on his way there.</summary>
    private bool IsNeeded()
    {
        var animals = Controller.GetAnimals();
        for (int i = 0; i < animals.Count; i++)
        {
            if (animals[i] is HerdAnimal { IsWalking: true } animal && animal.Crosses(Pasture))
                return true;
        }

        return HasAnimalsOnRoad;
    }

    private bool IsOnRoad(Vector3 place) => MathF.Abs(Pasture.Aside(place)) < Pasture.Width / 2 + Shoulder;
}
