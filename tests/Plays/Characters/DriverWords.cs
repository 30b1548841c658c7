using Movaria.Game.Characters;
using Movaria.Game.Garage.Drivers;

namespace Movaria.Plays.Characters;

internal static class DriverWords
{
    /// <summary>Who stands in the garage.</summary>
    public static CharacterGarageAnimator Driver(this Player player) =>
        player.Game.World.Find<GarageCharacterHolder>()!.CharacterInstance!.Object.GetRequired<CharacterGarageAnimator>();

    /// <summary>What a character wears for good.</summary>
    public static Dictionary<string, CustomizeData.MaterialData> Look(this Player player, string character) =>
        player.Game.Get<CharacterCustomizeManager>().GetCustomizeDictionary(character);

    /// <summary>Clicks a tile and waits until the clothes are on.</summary>
    public static async Task TryOn(this Player player, string outfit)
    {
        var before = player.Driver().Builder.Model;
        await player.Click(outfit);
        await player.Until($"{outfit} is on", () => player.Driver().Builder.Model != before, atMost: 5);
    }
}
