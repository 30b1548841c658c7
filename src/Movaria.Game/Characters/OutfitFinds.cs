using Movaria.Game.Audio;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Characters.Demo;

namespace Movaria.Game.Characters;

/// <summary>
/// A thing in a scene by which the player comes to an outfit that isn't offered yet. Once taken, it is gone. The game sells
/// its outfits in the garage; this is for a map that hides some.
/// </summary>
public abstract class OutfitFind : Component
{
    [Inject]
    private CharacterCustomizationFinderManager _finder;

    public OutfitDatasheet? Outfit { get; init; }

    /// <summary>Takes it; a fault in the scene is told.</summary>
    public void Press()
    {
        if (Outfit is null)
            Log.Error(WhenMissing);
        else if (!IsFor(Outfit))
            Log.Error(WhenUnfit);
        else if (_finder.GetOutfitController() is { } controller)
            Take(controller, Outfit);
        Object.Active = false;
    }

    /// <summary>What the log says if it has no outfit.</summary>
    protected abstract string WhenMissing { get; }

    /// <summary>What the log says if its outfit is offered anyway.</summary>
    protected abstract string WhenUnfit { get; }

    protected abstract bool IsFor(OutfitDatasheet outfit);

    protected abstract bool IsTaken(OutfitController controller, OutfitDatasheet outfit);

    protected abstract void Take(OutfitController controller, OutfitDatasheet outfit);

    protected override void OnStarted()
    {
        if (Outfit is null)
            Log.Error(WhenMissing);
        else if (IsFor(Outfit) && _finder.GetOutfitController() is { } controller && IsTaken(controller, Outfit))
            Object.Active = false;
    }
}

public sealed class BuyOutfit : OutfitFind
{
    protected override string WhenMissing => "BuyOutfit - outfitDatasheet = null";

    protected override string WhenUnfit => "BuyOutfit - outfitDatasheet must be configured to be Locked before it can be bought.";

    protected override bool IsFor(OutfitDatasheet outfit) => outfit.IsLocked;

    protected override bool IsTaken(OutfitController controller, OutfitDatasheet outfit) => controller.IsUnlocked(outfit);

    protected override void Take(OutfitController controller, OutfitDatasheet outfit)
    {
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Buy);
        controller.BuyOutfit(outfit);
    }
}

public sealed class DiscoverOutfit : OutfitFind
{
    protected override string WhenMissing => "DiscoverOutfit - outfitDatasheet = null";

    protected override string WhenUnfit => "DiscoverOutfit - outfitDatasheet must be configured to be invisible to be discoverable.";

    protected override bool IsFor(OutfitDatasheet outfit) => outfit.IsInvisible;

    protected override bool IsTaken(OutfitController controller, OutfitDatasheet outfit) => controller.IsVisible(outfit);

    protected override void Take(OutfitController controller, OutfitDatasheet outfit) => controller.ShowOutfit(outfit);
}
