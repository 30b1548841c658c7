namespace Movaria.Sample.Profile;

/// <summary>The pictures that a user can choose from. His record holds the place of one in this table.</summary>
public sealed class AvatarSettings
{
    public IReadOnlyList<Symbol> AvatarSprites { get; } =
    [Symbol.Account, Symbol.FaceMan, Symbol.RacingHelmet, Symbol.CarSports, Symbol.Duck, Symbol.Feather, Symbol.Trophy];

    public Symbol? Find(int id) => id >= 0 && id < AvatarSprites.Count ? AvatarSprites[id] : null;

    /// <summary>Whoever has none, or one that this version doesn't know, has the first.</summary>
    public Symbol FindOrDefault(int id) => Find(id) ?? AvatarSprites[0];
}
