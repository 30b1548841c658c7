/*
 * Goes through the character scenes by digit keys, and Meet waits until the expected number of
 * people is complete. Two people stand in the first scene; then the woman is looked at part by
 * part, and the man has the pictures of his outfits written and his clothes taken off and put on.
 * The key for the game's scene comes last and must leave nobody, as no character was chosen.
 */
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Characters.Demo;

namespace Movaria.Plays.Characters;

/// <summary>From scene to scene by keys; the camera finds each part of the body, and the pictures of all clothes are written.</summary>
internal sealed class CharacterScenes : Play
{
    private static readonly OutfitCategory[] Categories = Enum.GetValues<OutfitCategory>();

    public override async Task Run(Player player)
    {
        await player.Open<CharacterScenesOpening>();
        await Meet(player, 2);
        await player.Picture("both");

        await player.Press(Key.Digit4);
        await Meet(player, 1);
        player.Check("it is Maya", player.Game.World.Find<CharacterBuilder>() is { CharacterName: "Female" });
        foreach (var category in Categories)
        {
            // The pictures take their names from the enum, so the names fit only while Tab goes
            // through the body in the same order.
            await player.Press(Key.Tab);
            await player.Wait(0.1f);
            await player.Picture($"{category}");
        }

        await player.Press(Key.Digit3);
        await Meet(player, 1);
        var male = player.Game.Get<OutfitDataDatasheet>().OutfitDataDictionary["Male"];
        int written = await player.Game.World.Find<IconGenerator>()!.GenerateIcons();
        player.Check("each outfit has a picture", written == male.Outfits.Count);
        // One outfit stands for all here. The bytes are handed back as they are, and a missing or
        // nearly empty file fails.
        player.Check(
            "they are files",
            player.Game.Get<PlayerFiles>().Read(IconGenerator.GetIconGeneratorPath("Male_Top_Polo"), png => png, out _) is { Length: > 1000 }
        );

        var clothes = player.Game.World.Find<CharacterBuilder>()!.OutfitController;
        foreach (var (key, isDressed) in ((Key, bool)[])[(Key.Digit0, false), (Key.Digit9, true)])
        {
            await player.Press(key);
            // The task tells that dressing has finished, and Worn that it ended in the right
            // state. The task alone could still be complete from before the key.
            await player.Until(
                isDressed ? "all clothes are on again" : "all clothes are off",
                () => clothes.WaitForInitialEquipAsync().IsCompleted && clothes.Worn.Any() == isDressed,
                atMost: 30
            );
            await player.Picture(isDressed ? "dressed" : "undressed");
        }

        await player.Press(Key.Digit1);
        await player.Until("nobody was chosen for the game's scene", () => player.Game.World.Find<CharacterBuilder>() is null, atMost: 10);
    }

    /// <summary>
    /// The exact count is asked for because All is true for an empty world, too.
    /// </summary>
    private static Task Meet(Player player, int count) =>
        player.Until(
            $"{count} there",
            () => player.Game.World.FindAll<CharacterBuilder>() is var all && all.Count == count && all.All(one => one.IsSpawnComplete),
            atMost: 60
        );
}
