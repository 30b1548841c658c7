namespace Movaria.Game.City.Traffic;

/// <summary>Callbacks by which the game decides where new traffic may appear.</summary>
public static class TrafficDelegates
{
    private const float FarthestShare = .85f;

    /// <summary>Near places weigh less, and those from which a car would soon be removed again weigh nothing.</summary>
    public static float WeightOf(float distance, TrafficSettings settings) =>
        distance <= settings.DistanceToRemove * FarthestShare ? distance / settings.MinDistanceToAdd : 0;

    /// <summary>The weight against that of the best place, 0 to 1.</summary>
    public static float ChanceOf(float distance, TrafficSettings settings) =>
        WeightOf(distance, settings) / WeightOf(settings.DistanceToRemove * FarthestShare, settings);
}
