namespace Movaria.Game.Looks.Catalogue;

/// <summary>
/// A loose piece on a car: which template it is, and where it sits from the catalogue's object. See
/// <see cref="CarCustomizationsCatalogue"/>.
/// </summary>
public sealed class CarCustomizationEntry(CarCustomizationsCatalogue catalogue) : IEquatable<CarCustomizationEntry>
{
    public string Id { get; init; } = "";

    /// <summary>The address of its template.</summary>
    public string AssetEntry { get; init; } = "";

    public Vector3 Position { get; set; }

    public Vector3 Scale { get; set; } = Vector3.One;

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public void Load() => catalogue.Load(this);

    public void Unload() => catalogue.Unload(this);

    public bool IsLoaded() => catalogue.IsLoaded(this);

    /// <summary>Whether the id has every word of it.</summary>
    public bool IsMatch(string searchText) => searchText.Split(' ').All(word => Id.Contains(word, StringComparison.Ordinal));

    public bool Equals(CarCustomizationEntry? other) =>
        other is not null && Id == other.Id && Position.Equals(other.Position) && Scale.Equals(other.Scale) && Rotation.Equals(other.Rotation);

    public override bool Equals(object? obj) => Equals(obj as CarCustomizationEntry);

    // The place may change while the piece is loaded.
    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}

/// <summary>On the root of such a piece.</summary>
public sealed class CarCustomizationObject : Component
{
    public string CustomizationId { get; init; } = "";

    public string customizationCategory { get; init; } = "";
}
