/*
 * Opens a scene for each character, photographs it whole, then moves the camera along the outfits,
 * four to a picture. All pictures of a character go by the same name, and the scene is destroyed
 * before the next one opens.
 */
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;

namespace Movaria.Plays.Characters;

/// <summary>Everything that every character can wear, standing and seated: one sheet each, and then from near.</summary>
internal sealed class Wardrobe : Play
{
    private const int InAPicture = 4;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (var character in player.Game.Get<OutfitDataDatasheet>().OutfitDataList)
        {
            string name = character.CharacterName;
            await new WardrobeOpening { Character = name }.Open(player.Game);
            await player.Wait(0.2f);
            await player.Picture(name);
            var eye = player.Game.World.FindObject("Camera")!.Transform;
            // Outfits without wears do not count: 7 that have some give i = 0 and 4, so two near
            // pictures.
            int count = character.Outfits.Count(outfit => outfit.Wears.Length > 0);
            for (int i = 0; i < count; i += InAPicture)
            {
                // The last place may lie beyond the count, which keeps a partly filled picture
                // framed like a full one.
                var (first, last) = (WardrobeOpening.PlaceOf(i, isSeated: false), WardrobeOpening.PlaceOf(i + InAPicture - 1, isSeated: true));
                eye.LocalPosition = (first.Position + last.Position) / 2 + new Vector3(0, 0.95f, 6.6f);
                await player.Wait(0.1f);
                await player.Picture(name);
            }

            player.Game.World.FindObject("Wardrobe")!.Destroy();
            await player.Wait(0.1f);
        }
    }
}
