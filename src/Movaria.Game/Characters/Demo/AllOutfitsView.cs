namespace Movaria.Game.Characters.Demo;

/// <summary>Takes off all that the scene's character wears, and puts it on again.</summary>
public sealed class AllOutfitsView : Component
{
    [Inject]
    private Devices _devices;

    [Inject]
    private CharacterCustomizationFinderManager _finder;

    public void RemoveAllOutfits() => _finder.GetOutfitController()?.RemoveAllOutfits().Forget();

    protected override void OnFrame()
    {
        if (_devices.WasPressed(Key.Digit0))
            RemoveAllOutfits();
        else if (_devices.WasPressed(Key.Digit9))
            _finder.GetOutfitController()?.ResetToDefaultOutfitsAsync().Forget();
    }
}
