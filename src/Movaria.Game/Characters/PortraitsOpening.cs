using Movaria.Engine.Playing;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.City;

namespace Movaria.Game.Characters;

/// <summary>The heads of all characters in a row, as near as in the dressing room.</summary>
public sealed class PortraitsOpening : Opening
{
    private const float Spacing = 0.42f,
        EyeHeight = 1.50f;

    /// <summary>Where the middle one stands, and the way all of them face.</summary>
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
            var place = Pose.At(new Vector3((i - (characters.Count - 1) / 2f) * Spacing, 0, 0), new Vector3(0, Turn, 0));
            var look = customization.DefaultLook(name);
            if (characters[i].Outfits.Find(outfit => look.ContainsKey(outfit.Name) && outfit.Wears.Contains("helmet")) is { } helmet)
            {
                look.Remove(helmet.Name, out var colours);
                look[characters[i].Outfits.Find(other => other.Category == helmet.Category && other != helmet)!.Name] = colours!;
            }

            var figure = row.AddChild(name, at: place).Add(new PosedFigure { Name = name, Look = look });
            await Wait.Until(() => figure.IsReady, atMost: 30);
        }

        var eye = row.AddChild("Camera", at: Pose.At(new Vector3(0, EyeHeight, 2), new Vector3(0, 180, 0)));
        eye.Add(new Viewpoint { FieldOfView = 14.5f, Priority = 100 });
        eye.Add(new FreeCamera());
    }
}
