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

    /// <summary>
    /// The parts of the copies, each under its own id: among the others they would make the player own the car itself. Every
    /// copy has an entry, even if it is empty. In earlier saves there is one for all copies of a model, under the model's id.
    /// </summary>
    public Dictionary<string, HashSet<string>> PartsOfUnownedCars = [];
}

public sealed class InventoryDataHandler : PersistentDataHandler<InventoryData>;
