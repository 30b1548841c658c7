using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Movaria.Game.Saving;

namespace Movaria.Game.Characters;

/// <summary>A configuration of its own for each gender, beside what the characters wear.</summary>
public sealed class CharacterCustomizationData : IPersistentData
{
    public CharacterCustomizerSaveData? CurrentConfiguration;
}

public sealed class CharacterCustomizationDataHandler : PersistentDataHandler<CharacterCustomizationData>;

/// <summary>What has been discovered, unlocked and put on, by the outfits' places in the catalogue.</summary>
public sealed class CharacterCustomizerSaveData
{
    public GenderSaveData? MaleSaveData,
        FemaleSaveData;

    [JsonPropertyName("gender")]
    public Gender CurrentGender;

    public enum Gender
    {
        NOT_SET,
        MALE,
        FEMALE,
    }

    /// <summary>Empty, and a line in the log, if there is no gender.</summary>
    public static CharacterCustomizerSaveData Of(Gender targetGender, GenderSaveData? saved = null)
    {
        if (targetGender == Gender.NOT_SET)
        {
            GameHost.Current.Log.Error("CharacterCustomizerSaveData targetGender NOT_SET");
            return new();
        }

        return new()
        {
            CurrentGender = targetGender,
            MaleSaveData = targetGender == Gender.MALE ? saved : null,
            FemaleSaveData = targetGender == Gender.FEMALE ? saved : null,
        };
    }

    public sealed class GenderSaveData
    {
        [Range(0, int.MaxValue)]
        public List<int> BecameVisibleOutfits = [],
            BecameUnlockedOutfits = [],
            EquippedOutfits = [];
    }
}
