namespace Movaria.Game.Characters.Demo;

/// <summary>Finds the character of a small scene for the things beside it, and remembers it. A scene without one is told.</summary>
public sealed class CharacterCustomizationFinderManager(World world, Log log)
{
    private CharacterBuilder? _characterBuilder;
    private OutfitController? _outfitController;

    public CharacterBuilder? GetCharacterBuilder() => Find(ref _characterBuilder, "characterBuilder");

    public OutfitController? GetOutfitController() => Find(ref _outfitController, "outfitController");

    private T? Find<T>(ref T? known, string name)
        where T : Component
    {
        known = known.Alive ?? world.Find<T>();
        if (known is null)
            log.Error($"CharacterCustomizationFinderManager {name} = null!");
        return known;
    }
}
