using Movaria.Game.Characters.Catalogue;
using MaterialData = Movaria.Game.Characters.CustomizeData.MaterialData;

namespace Movaria.Game.Characters;

/// <summary>
/// Decides what one character wears. What is tried on stays beside the saved look, colours included, until it is put on
/// for good; so whatever is written to the disk meanwhile, nothing unpaid is in it.
/// </summary>
public sealed partial class OutfitController : Component
{
    [Inject]
    private Assets _assets;

    private CharacterBuilder _characterBuilder = null!;
    private Dictionary<string, MaterialData> _outfitPieces = [];
    private (OutfitDatasheet Outfit, MaterialData Colors)? _tryOn;
    private Task _dressing = Task.CompletedTask;
    private bool _isStale;

    /// <summary>Taken off until the next change.</summary>
    private readonly HashSet<OutfitCategory> _bare = [];

    public OutfitData Character { get; private set; } = null!;

    /// <summary>Of this character's build.</summary>
    public IReadOnlyList<bool> OutfitMatrixFlags { get; private set; } = [];

    public bool IsTryingOn => _tryOn is not null;

    /// <summary>One outfit of each category, the one that is tried on in place of its like.</summary>
    public IEnumerable<(OutfitDatasheet Outfit, MaterialData Colors)> Worn =>
        Character.Categories.Select(category => WornIn(category.Category)).OfType<(OutfitDatasheet, MaterialData)>();

    public void Initialize(CharacterBuilder targetCharacterBuilder, Dictionary<string, MaterialData> materialData)
    {
        _characterBuilder = targetCharacterBuilder;
        Character = targetCharacterBuilder.Character;
        OutfitMatrixFlags = OutfitsCollisionDatasheet.Of(_assets, targetCharacterBuilder.Type).OutfitCollisions;
        _outfitPieces = materialData;
        // One of each category; the first in the catalogue wins.
        foreach (var doubles in Character.Outfits.Where(outfit => materialData.ContainsKey(outfit.Name)).GroupBy(outfit => outfit.Category).ToArray())
        foreach (var outfit in doubles.Skip(1))
            materialData.Remove(outfit.Name);
        Dress();
    }

    /// <summary>Until the first clothes are on.</summary>
    public Task WaitForInitialEquipAsync() => _dressing;

    public (OutfitDatasheet Outfit, MaterialData Colors)? WornIn(OutfitCategory category) =>
        _bare.Contains(category) ? null
        : _tryOn is { } tried && tried.Outfit.Category == category ? tried
        : Character.Outfits.Find(outfit => outfit.Category == category && _outfitPieces.ContainsKey(outfit.Name)) is { } kept
            ? (kept, _outfitPieces[kept.Name])
        : null;

    /// <summary>Tries an outfit on. It takes over the colours of the one it replaces.</summary>
    public Task AddTemporaryOutfitToCharacterAsync(OutfitDatasheet targetOutfit)
    {
        _bare.Clear();
        if (_outfitPieces.ContainsKey(targetOutfit.Name))
            _tryOn = null;
        else if (_tryOn?.Outfit != targetOutfit)
            _tryOn = (targetOutfit, ColorsFor(targetOutfit));
        return Dress();
    }

    /// <summary>Makes an outfit part of the look. Whoever calls it has seen to it that the player owns it.</summary>
    public Task AddOutfitToCharacter(OutfitDatasheet targetOutfit)
    {
        _bare.Clear();
        var colors = _tryOn is { } tried && tried.Outfit == targetOutfit ? tried.Colors : ColorsFor(targetOutfit);
        foreach (var other in Character.Outfits.Where(outfit => outfit.Category == targetOutfit.Category))
            _outfitPieces.Remove(other.Name);
        _outfitPieces[targetOutfit.Name] = colors;
        _tryOn = null;
        return Dress();
    }

    /// <summary>Puts the look on again, without what was tried on.</summary>
    public Task ResetToDefaultOutfitsAsync()
    {
        if (_tryOn is null && _bare.Count == 0)
            return _dressing;
        _tryOn = null;
        _bare.Clear();
        return Dress();
    }

    /// <summary>Takes it off, if it is on, until the next change. The look stays as it is.</summary>
    public Task RemoveOutfit(OutfitDatasheet targetOutfit)
    {
        if (!ContainsOutfit(targetOutfit.Name))
            return _dressing;
        _bare.Add(targetOutfit.Category);
        return Dress();
    }

    /// <summary>Takes everything off, hair included, until the next change. The look stays as it is.</summary>
    public Task RemoveAllOutfits()
    {
        _tryOn = null;
        _bare.UnionWith(Character.Categories.Select(category => category.Category));
        return Dress();
    }

    /// <summary>Whether it is worn for good, also while it is only being put on.</summary>
    public bool IsItemEquippedOrEquipping(OutfitDatasheet outfit) => _tryOn is null && ContainsOutfit(outfit.Name);

    /// <summary>Whether it is on now.</summary>
    public bool ContainsOutfit(string outfitId) => Character.Find(outfitId) is { } outfit && IsOn(outfit);

    /// <summary>Shows or hides what the character has on it for this outfit.</summary>
    public void ToggleRendererObjects(OutfitDatasheet targetOutfit, bool isOn)
    {
        foreach (var view in _characterBuilder.Object.GetAllInChildren<MeshView>(Include.Inactive))
            if (targetOutfit.RendererObjectNames.Contains(view.Object.Name))
                view.Enabled = isOn;
    }

    private bool IsOn(OutfitDatasheet outfit) => WornIn(outfit.Category)?.Outfit == outfit;

    private MaterialData ColorsFor(OutfitDatasheet outfit) =>
        WornIn(outfit.Category)?.Colors.Copy() ?? CharacterCustomizeManager.DefaultColors(Character.CategoryOf(outfit));

    /// <summary>One change after the other: who clicks faster than clothes can be made sees only the last.</summary>
    private Task Dress()
    {
        _isStale = true;
        return _dressing.IsCompleted ? _dressing = DressUntilFresh() : _dressing;
    }

    private async Task DressUntilFresh()
    {
        while (_isStale && !IsDestroyed)
        {
            _isStale = false;
            await _characterBuilder.Wear([.. Worn], IsTryingOn || _bare.Count > 0);
            // What two outfits share is seen as long as one of them is on.
            foreach (var outfit in Character.Outfits.Where(outfit => outfit.RendererObjectNames.Length > 0).OrderBy(IsOn))
                ToggleRendererObjects(outfit, IsOn(outfit));
        }
    }
}
