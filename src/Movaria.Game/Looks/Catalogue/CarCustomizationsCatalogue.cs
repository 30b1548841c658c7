namespace Movaria.Game.Looks.Catalogue;

/// <summary>
/// Puts loose pieces on a car at stored places, and takes their places back from where somebody has moved them. The game's
/// cars are built with their parts; this is for whoever decorates a car in a scene, by hand.
/// </summary>
public sealed class CarCustomizationsCatalogue : Component
{
    // By the entry itself: two equal ones are two pieces, and one that was moved is still the same.
    private readonly Dictionary<CarCustomizationEntry, CarCustomizationObject> _loadedCustomizations = new(ReferenceEqualityComparer.Instance);

    public List<CarCustomizationEntry> Customizations { get; } = [];

    public IEnumerable<CarCustomizationEntry> GetCustomizations(string customizationId) => Customizations.Where(entry => entry.Id == customizationId);

    public bool IsLoaded(CarCustomizationEntry entry) => _loadedCustomizations.ContainsKey(entry);

    public void Load(CarCustomizationEntry entry)
    {
        if (IsLoaded(entry))
            return;

        SceneObject piece;
        try
        {
            piece = Object.SpawnChild(entry.AssetEntry);
        }
        catch (Exception failure)
        {
            Log.Error(failure, "Failed to load customization!");
            return;
        }

        if (piece.Get<CarCustomizationObject>() is not { } customization)
        {
            Log.Error($"The object {piece.Name} has no {nameof(CarCustomizationObject)} attached!");
            piece.Destroy();
            return;
        }

        var place = piece.Transform;
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (entry.Position, entry.Rotation, entry.Scale);
        _loadedCustomizations.Add(entry, customization);
    }

    public void Unload(CarCustomizationEntry entry)
    {
        if (_loadedCustomizations.Remove(entry, out var customization))
            customization.Object.Destroy();
    }

    public void Add(CarCustomizationEntry entry)
    {
        if (!Customizations.Contains(entry))
            Customizations.Add(entry);
    }

    public void Remove(CarCustomizationEntry entry) => Customizations.Remove(entry);

    /// <summary>The piece stays on the car.</summary>
    public void RemoveElement(CarCustomizationEntry entry)
    {
        Customizations.Remove(entry);
        _loadedCustomizations.Remove(entry);
    }

    /// <inheritdoc cref="RemoveElement"/>
    public void ClearData()
    {
        Customizations.Clear();
        _loadedCustomizations.Clear();
    }

    /// <summary>Notes where the pieces are now.</summary>
    public void UpdateLoadedEntries()
    {
        foreach (var (entry, customization) in _loadedCustomizations)
        {
            var place = customization.Transform;
            (entry.Position, entry.Rotation, entry.Scale) = (place.LocalPosition, place.LocalRotation, place.LocalScale);
        }
    }
}
