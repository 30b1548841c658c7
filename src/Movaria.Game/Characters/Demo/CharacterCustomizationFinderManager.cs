namespace Movaria.Game.Characters.Demo;

/// <summary>Finds the character of a small scene for the things beside it, and remembers it. A scene without one is told.</summary>
public sealed class CharacterCustomizationFinderManager(World world, Log log)
{
    private CharacterBuilder? _characterBuilder;
    private OutfitController? _outfitController;

    public CharacterBuilder? GetCharacterBuilder() => Find(ref _characterBuilder, "CharacterCustomizationFinderManager characterBuilder = null!");

    public OutfitController? GetOutfitController() => Find(ref _outfitController, "CharacterCustomizationFinderManager outfitController = null!");

    private T? Find<T>(ref T? known, string whenMissing)
        where T : Component
    {
        known = known.Alive ?? world.Find<T>();
        if (known is null)
            log.Error(whenMissing);
        return known;
    }
}
