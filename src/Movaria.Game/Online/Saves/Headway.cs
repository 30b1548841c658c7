using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.Online.Saves;

/// <summary>How far a player has come: tells which of two saves holds more.</summary>
internal sealed record Headway(double Distance, int Stars, int Things, int Money)
{
    public static Headway Of(IEnumerable<IPersistentData> records)
    {
        var all = records.ToArray();
        return new Headway(
            Find<LeaderboardData>()?.distanceDriven ?? 0,
            Find<ProgressData>()?.currentMissions.Values.Sum(lessons => lessons.Sum(lesson => lesson.NumberOfStars)) ?? 0,
            Find<InventoryData>() is { } owned
                ? owned.CarParts.Values.Concat(owned.PartsOfUnownedCars.Values).Sum(parts => 1 + parts.Count) + owned.CharacterParts.Count
                : 0,
            Find<EconomyData>()?.Money ?? 0
        );

        T? Find<T>() => all.OfType<T>().FirstOrDefault();
    }

    /// <summary>Money alone counts only if nothing was done or bought since.</summary>
    public bool HoldsMoreThan(Headway other) =>
        Distance > other.Distance
        || Stars > other.Stars
        || Things > other.Things
        || (this with { Money = 0 } == other with { Money = 0 } && Money > other.Money);
}
