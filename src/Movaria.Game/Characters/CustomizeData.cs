using System.ComponentModel.DataAnnotations;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Saving;

namespace Movaria.Game.Characters;

/// <summary>What the player's characters wear, and which of them drives.</summary>
public sealed class CustomizeData : IPersistentData
{
    /// <summary>By character and outfit. Those listed are worn.</summary>
    public Dictionary<string, Dictionary<string, MaterialData>> OutfitPieces = [];

    /// <summary>Who is shown now, and drives.</summary>
    public string CharacterName = "Male";

    /// <summary>The player's own choice, which comes back after a special car.</summary>
    public string SelectedCharacterName = "Male";

    /// <summary>The driver of the last special car.</summary>
    public string SelectedSpecialCharacterName = "";

    public CharacterBuilder.CharacterType CharacterType;

    /// <summary>The colours of one worn outfit. An alpha of 0 says that there is no such colour.</summary>
    public sealed class MaterialData
    {
        public StoredColor _R_Color = StoredColor.White,
            _G_Color = StoredColor.White,
            _B_Color = StoredColor.White;

        [Range(0d, 1)]
        public float Smoothness;

        public MaterialData Copy() =>
            new()
            {
                _R_Color = _R_Color,
                _G_Color = _G_Color,
                _B_Color = _B_Color,
                Smoothness = Smoothness,
            };
    }
}

public sealed class CharacterCustomiseDataHandler : PersistentDataHandler<CustomizeData>;
