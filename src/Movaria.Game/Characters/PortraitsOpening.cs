/*
 * Builds a row of posed figures, one for each entry of the outfit list, and a camera that looks at
 * their heads. Open hangs them all under one object, so Place moves figures and camera together.
 * Each figure wears its default look, with a helmet exchanged for another outfit, and the next one
 * is begun only when it is ready or its wait has run out.
 */
using Movaria.Engine.Playing;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.City;

namespace Movaria.Game.Characters;

/// <summary>The heads of all characters in a row.</summary>
public sealed class PortraitsOpening : Opening
{
    private const float Spacing = 0.42f,
        Distance = 3,
        EyeHeight = 1.54f;

    /// <summary>Where the middle one stands, and the way to the camera, which all of them face.</summary>
    public Pose Place { get; init; } = Pose.At(default);

    /// <summary>Turns each on the spot, in degrees: 90 shows profiles.</summary>
    public float Turn { get; init; }

    public override async Task Open(GameHost game)
    {
        var customization = game.Get<CharacterCustomizeManager>();
        var row = game.World.Create("Portraits", at: Place);
        var characters = game.Get<OutfitDataDatasheet>().OutfitDataList;
        for (int i = 0; i < characters.Count; i++)
        {
            string name = characters[i].CharacterName;
            // Centres the row on zero: of five characters the first stands at (0 - 2) * 0.42 =
            // -0.84 and the third at 0.
            float aside = (i - (characters.Count - 1) / 2f) * Spacing;
            // The arctangent turns each head towards the camera, which stands Distance ahead of
            // the middle: at 0.84 aside that is about 15.6 degrees back inwards. Turn is added on
            // top, so all show the same side to the viewer.
            var place = Pose.At(new Vector3(aside, 0, 0), new Vector3(0, Turn - MathF.Atan2(aside, Distance) * 180 / MathF.PI, 0));
            var look = customization.DefaultLook(name);
            if (characters[i].Outfits.Find(outfit => look.ContainsKey(outfit.Name) && outfit.Wears.Contains("helmet")) is { } helmet)
            {
                look.Remove(helmet.Name, out var colours);
                // The colours move over to another outfit of the same category, so the category
                // doesn't stay empty. This counts on the list having a second one there.
                look[characters[i].Outfits.Find(other => other.Category == helmet.Category && other != helmet)!.Name] = colours!;
            }

            var figure = row.AddChild(name, at: place).Add(new PosedFigure { Name = name, Look = look });
            await Wait.Until(() => figure.IsReady, atMost: 30);
        }

        var eye = row.AddChild("Camera", at: Pose.At(new Vector3(0, EyeHeight, Distance), new Vector3(0, 180, 0)));
        eye.Add(new Viewpoint { FieldOfView = 8.2f, Priority = 100 });
        eye.Add(new FreeCamera());
    }
}
