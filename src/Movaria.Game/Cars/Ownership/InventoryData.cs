using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

public sealed class InventoryData : IPersistentData
{
    /// <summary>The owned cars and body kits, each with the parts bought for it.</summary>
    public Dictionary<string, HashSet<string>> CarParts = [];

    /// <summary>The local time from which a car may be used.</summary>
    public Dictionary<string, DateTime> CarUnlockTimes = [];

    public HashSet<string> ExplicitlyOwnedCars = [];
    public HashSet<string> SoldCars = [];
    public bool ExplicitOwnershipMigrated;

    /// <summary>Now or at any time before.</summary>
    public bool OwnsHatchback;

    public HashSet<string> CharacterParts = [];
    public HashSet<string> CharacterAnimations = [];

    /// <summary>Parts bought for a copy of a car. Among the others they would make the player own the car itself.</summary>
    public Dictionary<string, HashSet<string>> PartsOfUnownedCars = [];
}

public sealed class InventoryDataHandler : PersistentDataHandler<InventoryData>;
