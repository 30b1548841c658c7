using Movaria.Game.Cars;

namespace Movaria.Game.Characters.Catalogue;

/// <summary>Who can stand in the garage, and who comes with a special car.</summary>
public sealed class CharacterSpawnableReferences(OutfitDataDatasheet characters)
{
    public const string Male = "Male",
        Female = "Female",
        RaceDriver = "Race_Driver";

    public int GarageCount => characters.OutfitDataList.Count;

    /// <summary>Empty for an ordinary car.</summary>
    public string GetCharacterBySpecialCarName(string? carName) =>
        characters.OutfitDataList.Find(who => EntryOf(who, carName) is not null)?.CharacterName ?? "";

    /// <summary>-1 for a stranger.</summary>
    public int GetGarageCharacterIndexByCharacterName(string characterName) =>
        characters.OutfitDataList.FindIndex(who => who.CharacterName == characterName);

    public string GetCharacterNameByIndex(int index) => characters.OutfitDataList[index].CharacterName;

    public bool IsSpecialCharacter(string characterName) => characters.OutfitDataDictionary.GetValueOrDefault(characterName) is { Cars.Length: > 0 };

    public bool IsSpecialCharacter(int index) => IsSpecialCharacter(GetCharacterNameByIndex(index));

    /// <summary>True for ordinary cars, whose driver is the player's own.</summary>
    public bool CanBeDressedBeside(string carName) =>
        characters.OutfitDataList.Select(who => EntryOf(who, carName)).FirstOrDefault(entry => entry is not null) is not { CanBeDressed: false };

    /// <summary>A car with a body kit has the driver of the car.</summary>
    private static SpecialCharacterByCar? EntryOf(OutfitData who, string? carName) =>
        Array.Find(who.Cars, entry => entry.Car == CarsManager.GetCarIdFromBodyKit(carName ?? ""));
}
