using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Saving;

namespace Movaria.Game.Characters;

/// <summary>Keeps the saved look, and knows who stands in the garage.</summary>
public sealed class CharacterCustomizeManager
{
    private readonly PersistentDataManager _saves;
    private readonly OutfitDataDatasheet _outfitData;
    private readonly Messenger _messenger;
    private readonly List<CharacterBuilder> _characters = [];
    private CustomizeData _customizeData = new();

    public CharacterCustomizeManager(PersistentDataManager saves, OutfitDataDatasheet outfitData, Messenger messenger)
    {
        (_saves, _outfitData, _messenger) = (saves, outfitData, messenger);
        saves.GetDataHandler<CharacterCustomiseDataHandler>().HandTo(SetSaveData, CancellationToken.None);
    }

    /// <summary>The place in the catalogue of the character that the dressing room starts from.</summary>
    public int CurrentCharacter { get; set; }

    public CustomizeData GetCurrentCharactersCustomization() => _customizeData;

    /// <summary>Adopts a record, and dresses in the defaults whoever wears nothing yet.</summary>
    public void SetSaveData(CustomizeData customizeData)
    {
        _customizeData = customizeData;
        customizeData.OutfitPieces ??= [];
        // The record itself: after an import the inventory may still hold the one before.
        var owned = _saves.GetData<InventoryData>().CharacterParts;
        int ownedBefore = owned.Count;
        foreach (string character in _outfitData.OutfitDataDictionary.Keys)
        {
            var first = DefaultLook(character);
            owned.UnionWith(first.Keys);
            if (customizeData.OutfitPieces.GetValueOrDefault(character) is not { Count: > 0 } worn || worn.ContainsValue(null!))
                customizeData.OutfitPieces[character] = first;
        }

        if (owned.Count > ownedBefore)
            _saves.SaveData<InventoryData>();

        // From a later version of the game, or a damaged file.
        customizeData.CharacterName = Known(customizeData.CharacterName);
        customizeData.SelectedCharacterName = Known(customizeData.SelectedCharacterName);
    }

    /// <summary>What that character wears at first.</summary>
    public Dictionary<string, CustomizeData.MaterialData> DefaultLook(string characterName) =>
        GetOutfitCategories(characterName)
            .Where(category => category.DefaultOutfit is not null)
            .ToDictionary(category => category.DefaultOutfit!, DefaultColors);

    public static CustomizeData.MaterialData DefaultColors(OutfitCategoryDatasheet category)
    {
        return new()
        {
            _R_Color = Channel(0),
            _G_Color = Channel(1),
            _B_Color = Channel(2),
        };

        StoredColor Channel(int index) =>
            category.Colours.Length > index ? StoredColor.Of(SkiaSharp.SKColor.Parse(category.Colours[index])) : StoredColor.White with { A = 0 };
    }

    /// <summary>What that character wears: the saved look itself, not a copy.</summary>
    public Dictionary<string, CustomizeData.MaterialData> GetCustomizeDictionary(string characterName) =>
        _customizeData.OutfitPieces[Known(characterName)];

    public OutfitData GetCharacter(string characterName) => _outfitData.OutfitDataDictionary[Known(characterName)];

    public List<OutfitCategoryDatasheet> GetOutfitCategories(string characterName) => GetCharacter(characterName).Categories;

    public List<OutfitDatasheet> GetOutfit(string characterName) => GetCharacter(characterName).Outfits;

    public void RegisterCharacterBuilder(CharacterBuilder characterBuilder) => _characters.Add(characterBuilder);

    public void UnregisterCharacterBuilder(CharacterBuilder characterBuilder) => _characters.Remove(characterBuilder);

    /// <summary>Of who stands in the garage now.</summary>
    public OutfitController? GetActiveOutfitController() => ActiveBuilder?.OutfitController;

    public Dictionary<string, CustomizeData.MaterialData>? GetActiveOutfitData() =>
        ActiveBuilder is { } active ? GetCustomizeDictionary(active.CharacterName) : null;

    /// <summary>Shows that character and hides the others; false if it is the one who stands there already.</summary>
    public bool ActivateCharacterByName(string characterName)
    {
        if (ActiveBuilder?.CharacterName == characterName)
            return false;

        _customizeData.CharacterName = characterName;
        foreach (var character in _characters.ToArray())
            character.Object.Active = character.CharacterName == characterName;
        AnnounceCharacter().Forget();
        return true;
    }

    /// <summary>Marks the look, and has it written at the end of the frame.</summary>
    public void Save() => _saves.GetDataHandler<CharacterCustomiseDataHandler>().SaveAndFlush();

    /// <summary>The next flush writes it.</summary>
    public void MarkChanged() => _saves.SaveData<CustomizeData>();

    private CharacterBuilder? ActiveBuilder => _characters.Find(character => character.Object.ActiveInHierarchy);

    public bool HasCharacter(string? characterName) => _outfitData.OutfitDataDictionary.ContainsKey(characterName ?? "");

    private string Known(string? characterName) => HasCharacter(characterName) ? characterName! : CharacterSpawnableReferences.Male;

    private async Task AnnounceCharacter()
    {
        await Wait.EndOfFrame();
        await Wait.EndOfFrame();
        _messenger.Publish(Topics.CharacterGarageAnimation.NEW_CHARACTER_LOADED);
    }
}
