using Movaria.Game.Characters;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.States;
using Movaria.People.Animation.Rig;

namespace Movaria.Plays.Characters;

internal static class DriverWords
{
    /// <summary>Who stands in the garage.</summary>
    public static CharacterGarageAnimator Driver(this Player player) =>
        player.Game.World.Find<GarageCharacterHolder>()!.CharacterInstance!.Object.GetRequired<CharacterGarageAnimator>();

    /// <summary>What a character wears for good.</summary>
    public static Dictionary<string, CustomizeData.MaterialData> Look(this Player player, string character) =>
        player.Game.Get<CharacterCustomizeManager>().GetCustomizeDictionary(character);

    /// <summary>Waits until a tile and those beside it show something: a sketch of an empty mesh is a picture, too.</summary>
    public static Task SeePictures(this Player player, string tile) =>
        player.Until(
            $"{tile} and the tiles beside it have pictures",
            () =>
                player
                    .Game.Get<UiRoot>()
                    .Screen.Content.Find<SelectableTile>(tile)!
                    .Parent!.Children.SelectMany(other => other.Children.OfType<Picture>())
                    .All(picture => picture.Image?.PeekPixels().GetPixelSpan().ContainsAnyExcept((byte)0) == true),
            atMost: 60
        );

    /// <summary>Clicks a tile and waits until the clothes are on.</summary>
    public static async Task TryOn(this Player player, string outfit)
    {
        var before = player.Driver().Builder.Model;
        await player.Click(outfit);
        await player.Until($"{outfit} is on", () => player.Driver().Builder.Model != before, atMost: 5);
    }

    /// <summary>How fast the soles that stand on the ground move over it, on average, in m/s.</summary>
    public static async Task<float> Slip(this Player player, float seconds)
    {
        var body = LevelManager.Instance.Walker!.GetRequired<CharacterBuilder>();
        var before = new Vector3[2];
        float slipped = 0,
            stood = 0;
        for (float passed = 0; passed < seconds; passed += player.FrameSeconds)
        {
            for (int foot = 0; foot < 2; foot++)
            {
                var toes = Vector3.Transform(body.Posture!.Joints[(int)Bone.LeftToes.On((Side)foot)] * body.Model!.Size, body.Transform.Matrix);
                bool stands = toes.Y - body.Transform.Position.Y < 0.05f && before[foot].Y - body.Transform.Position.Y < 0.05f;
                if (stands && before[foot] != default)
                    (slipped, stood) = (slipped + ((toes - before[foot]) with { Y = 0 }).Length(), stood + player.FrameSeconds);
                before[foot] = toes;
            }

            await Wait.NextFrame();
        }

        return slipped / MathF.Max(stood, 0.01f);
    }
}
