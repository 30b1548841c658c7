namespace Movaria.Game.Economy;

/// <summary>What races pay for fewer than three stars, and the times that these need.</summary>
public sealed record EconomyParametersAssetObject
{
    public const string Address = "economy/parameters";

    public int TotalSoftCurrencyGoal { get; init; } = 35_000;
    public float RaceTrack2StarsMoneyMultiplier { get; init; } = 0.7f;
    public float RaceTrack1StarMoneyMultiplier { get; init; } = 0.4f;
    public float RaceTrack2StarsTimeMultiplier { get; init; } = 1.3f;
    public float RaceTrack1StarTimeMultiplier { get; init; } = 2;
}
