namespace Movaria.Game.Characters.Demo;

/// <summary>Takes off all that the scene's character wears, and puts it on again.</summary>
public sealed class AllOutfitsView : Component
{
    [Inject]
    private Devices _devices;

    public void RemoveAllOutfits() => World.Find<CharacterBuilder>()?.OutfitController.RemoveAllOutfits().Forget();

    protected override void OnFrame()
    {
        if (_devices.WasPressed(Key.Digit0))
            RemoveAllOutfits();
        else if (_devices.WasPressed(Key.Digit9))
            World.Find<CharacterBuilder>()?.OutfitController.ResetToDefaultOutfitsAsync().Forget();
    }
}
