using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters.Catalogue;
using MaterialData = Movaria.Game.Characters.CustomizeData.MaterialData;

namespace Movaria.Game.Characters;

/// <summary>
/// Decides what one character wears. What is tried on stays beside the saved look, colours included, until it is put on
/// for good; so whatever is written to the disk meanwhile, nothing unpaid is in it.
/// </summary>
public sealed partial class OutfitController : Component
{
    private readonly HashSet<OutfitDatasheet> _changing = [];
    private CharacterBuilder _characterBuilder = null!;
    private Dictionary<string, MaterialData> _outfitPieces = [];
    private (OutfitDatasheet Outfit, MaterialData Colors)? _tryOn;
    private Task _dressing = Task.CompletedTask;
    private bool _isStale;

    public OutfitData Character { get; private set; } = null!;

    public bool IsTryingOn => _tryOn is not null;

    /// <summary>One outfit of each category, the one that is tried on in place of its like.</summary>
    public IEnumerable<(OutfitDatasheet Outfit, MaterialData Colors)> Worn =>
        Character.Categories.Select(category => WornIn(category.Category)).OfType<(OutfitDatasheet, MaterialData)>();

    public void Initialize(CharacterBuilder targetCharacterBuilder, Dictionary<string, MaterialData> materialData)
    {
        _characterBuilder = targetCharacterBuilder;
        Character = targetCharacterBuilder.Character;
        _outfitPieces = materialData;
        // One of each category; the first in the catalogue wins.
        foreach (var doubles in Character.Outfits.Where(outfit => materialData.ContainsKey(outfit.Name)).GroupBy(outfit => outfit.Category).ToArray())
        foreach (var outfit in doubles.Skip(1))
            materialData.Remove(outfit.Name);
        _changing.UnionWith(Character.Outfits);
        Dress();
    }

    /// <summary>Until the first clothes are on.</summary>
    public Task WaitForInitialEquipAsync() => _dressing;

    public (OutfitDatasheet Outfit, MaterialData Colors)? WornIn(OutfitCategory category) =>
        _tryOn is { } tried && tried.Outfit.Category == category ? tried
        : Character.Outfits.Find(outfit => outfit.Category == category && _outfitPieces.ContainsKey(outfit.Name)) is { } kept
            ? (kept, _outfitPieces[kept.Name])
        : null;

    /// <summary>Tries an outfit on. It takes over the colours of the one it replaces.</summary>
    public Task AddTemporaryOutfitToCharacterAsync(OutfitDatasheet targetOutfit)
    {
        if (_outfitPieces.ContainsKey(targetOutfit.Name))
            _tryOn = null;
        else if (_tryOn?.Outfit != targetOutfit)
            _tryOn = (targetOutfit, ColorsFor(targetOutfit));
        _changing.Add(targetOutfit);
        return Dress();
    }

    /// <summary>Makes an outfit part of the look. Whoever calls it has seen to it that the player owns it.</summary>
    public Task AddOutfitToCharacter(OutfitDatasheet targetOutfit)
    {
        var colors = _tryOn is { } tried && tried.Outfit == targetOutfit ? tried.Colors : ColorsFor(targetOutfit);
        foreach (var other in Character.Outfits.Where(outfit => outfit.Category == targetOutfit.Category))
            _outfitPieces.Remove(other.Name);
        _outfitPieces[targetOutfit.Name] = colors;
        _tryOn = null;
        _changing.Add(targetOutfit);
        return Dress();
    }

    /// <summary>Puts the look on again, without what was tried on.</summary>
    public Task ResetToDefaultOutfitsAsync()
    {
        if (_tryOn is null)
            return _dressing;
        _tryOn = null;
        return Dress();
    }

    public bool IsItemEquippedOrEquipping(OutfitDatasheet outfit) =>
        _changing.Contains(outfit) || _tryOn is null && _outfitPieces.ContainsKey(outfit.Name);

    /// <summary>Whether it is on now.</summary>
    public bool ContainsOutfit(string outfitId) => Character.Find(outfitId) is { } outfit && WornIn(outfit.Category)?.Outfit == outfit;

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
        try
        {
            while (_isStale && !IsDestroyed)
            {
                _isStale = false;
                await _characterBuilder.Wear([.. Worn], IsTryingOn);
            }
        }
        finally
        {
            _changing.Clear();
        }
    }
}
