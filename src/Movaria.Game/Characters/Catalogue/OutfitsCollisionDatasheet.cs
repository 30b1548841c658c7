namespace Movaria.Game.Characters.Catalogue;

/// <summary>Which categories of clothes get in each other's way on a figure: one row for each, with one column for each.</summary>
public sealed record OutfitsCollisionDatasheet(List<bool> OutfitCollisions)
{
    /// <summary>Read once in a run.</summary>
    public static OutfitsCollisionDatasheet Of(Assets assets, CharacterBuilder.CharacterType type) =>
        assets.Get<OutfitsCollisionDatasheet>(
            $"people/OutfitsCollisionData/OutfitsCollision_{(type == CharacterBuilder.CharacterType.FEMALE ? "Female" : "Male")}"
        );
}
