namespace Movaria.Game.Cars.Performance;

/// <summary>What a part does at one tier, in place of the tiers below it.</summary>
/// <param name="Title">The key of its name.</param>
/// <param name="PowerPercentModifier">Per cent of the installed engine's stock power.</param>
/// <param name="WeightModifier">Kilograms that it takes off.</param>
/// <param name="TorqueModifier">Per cent of the installed engine's stock torque; only parts of an engine change it.</param>
public sealed record PerformanceCollection(string Title, string Description, float PowerPercentModifier, float WeightModifier, float TorqueModifier);

/// <summary>A part of the car that can be bought in tiers.</summary>
public class CarPart(string mainCategory, IReadOnlyList<PerformanceCollection> dataCollection)
{
    public const int DEFAULT_TIER_INDEX = 0;

    private const string NameEnding = "_Main_Title";

    private CarPerformanceManager? _manager;

    /// <summary>With its name and its new tier.</summary>
    public event Action<string, int>? OnTierChanged;

    /// <summary>By which records and look-ups know it, and the key of its name.</summary>
    public string MainCategory => mainCategory;

    /// <summary>Its name in price ids.</summary>
    public string ObjectName { get; } =
        mainCategory.EndsWith(NameEnding, StringComparison.Ordinal) ? mainCategory[..^NameEnding.Length] : mainCategory;

    public string CarId { get; private set; } = "";

    /// <summary>The tiers that have been bought; 0 is stock.</summary>
    public int CurrentTierIndex { get; private set; } = DEFAULT_TIER_INDEX;

    /// <summary>The first tier first.</summary>
    public IReadOnlyList<PerformanceCollection> DataCollection => dataCollection;

    public int MaxTier => dataCollection.Count;

    public bool IsMaxedOut => CurrentTierIndex >= MaxTier;

    /// <summary>The tier that it has; null while it is stock.</summary>
    public PerformanceCollection? Tier => CurrentTierIndex > 0 ? dataCollection[CurrentTierIndex - 1] : null;

    /// <summary>The tier that is for sale, or the last one.</summary>
    public PerformanceCollection NextTier => dataCollection[Math.Min(CurrentTierIndex, MaxTier - 1)];

    public void Init(string carId, CarPerformanceManager? performanceManager) => (CarId, _manager) = (carId, performanceManager);

    /// <summary>Without paying, saving or telling the car: the manager's <c>Buy</c> does all that.</summary>
    public void Upgrade(int noOfTiers)
    {
        int left = MaxTier - CurrentTierIndex;
        if (left < 1)
        {
            GameHost.Current.Log.Info("This part has already been upgraded to MAX Tier");
            return;
        }

        if (noOfTiers > left)
            GameHost.Current.Log.Info($"Can't upgrade with {noOfTiers} as it will exceed MaxTier, will upgrade with {left} tiers");
        CurrentTierIndex += Math.Clamp(noOfTiers, 0, left);
        OnTierChanged?.Invoke(mainCategory, CurrentTierIndex);
    }

    /// <summary>Lets the car follow a tier that was changed by <see cref="Upgrade"/>, where only the part is at hand.</summary>
    public void UpdateCarController()
    {
        if (_manager.Alive is { } manager)
            manager.ApplyCarUpgrades();
        else
            GameHost.Current.Log.Warning($"Part {mainCategory} has not been initialized");
    }

    public float GetPercentModifier(int index) => dataCollection[index].PowerPercentModifier;

    public float GetMaxPercentModifier() => dataCollection.Max(tier => tier.PowerPercentModifier);

    public float GetMaxTorqueModifier() => dataCollection.Max(tier => tier.TorqueModifier);

    /// <summary>From a record, which may say anything.</summary>
    internal void SetTier(int tier) => CurrentTierIndex = Math.Clamp(tier, 0, MaxTier);
}

/// <summary>A part that belongs to one engine.</summary>
public sealed class EnginePart(string mainCategory, IReadOnlyList<PerformanceCollection> dataCollection) : CarPart(mainCategory, dataCollection);
