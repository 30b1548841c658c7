/*
 * Shows the outfits of one character in rows of eight, each on a standing and a sitting figure,
 * with a board under every figure. Open dresses a default look in one outfit after the other,
 * places the figures by PlaceOf and waits for each before it goes on. The boards gather in one
 * mesh, which is shown after the loop, and then the camera is set before the middle of the
 * shelves. Everything hangs under one object that is turned to suit the light.
 */
using Movaria.Engine.Playing;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.City;
using Movaria.Modelling;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Characters;

/// <summary>All that one character can wear, on shelves: each outfit on a figure that stands and on one that sits.</summary>
public sealed class WardrobeOpening : Opening
{
    /// <summary>
    /// The remainder by this gives the column, the quotient the shelf, counted downwards. Outfit 10
    /// is in column 2 of shelf 1, so it stands at x = (3.5 - 2) * 1.75 = 2.625 and y = -2.15, and
    /// its sitting figure 0.8 beside it.
    /// </summary>
    private const int InARow = 8;
    private const float CellWidth = 1.75f,
        ShelfHeight = 2.15f,
        Distance = 18;

    public string Character { get; init; } = CharacterSpawnableReferences.Male;

    /// <summary>Where one of the figures is, and the way it faces.</summary>
    public static Pose PlaceOf(int outfit, bool isSeated) =>
        Pose.At(new Vector3(((InARow - 1) / 2f - outfit % InARow) * CellWidth - (isSeated ? 0.8f : 0), -(outfit / InARow) * ShelfHeight, 0));

    public override async Task Open(GameHost game)
    {
        var customization = game.Get<CharacterCustomizeManager>();
        var who = customization.GetCharacter(Character);
        // The sun over the viewer's shoulder.
        var sun = game.Get<Renderer>().Environment.LightDirection;
        // Figures, boards and camera are children of this object, so the one turn keeps them
        // aligned with each other while it follows the sun.
        var shelves = game.World.Create("Wardrobe", at: Pose.At(default, new Vector3(0, float.RadiansToDegrees(MathF.Atan2(sun.X, sun.Z)) + 25, 0)));
        // Held through all the awaits below and disposed when the method ends, also when it ends
        // by an exception.
        using var fitting = game.Get<Figures>().Fitting.Take();
        // Outfits that put nothing on the body are left out before counting, so they leave no gaps
        // on the shelves.
        var outfits = who.Outfits.Where(outfit => outfit.Wears.Length > 0).ToArray();
        var board = new MeshBuilder();
        for (int i = 0; i < outfits.Length; i++)
        {
            // A fresh look for each outfit. Everything of the outfit's category is taken out
            // first, so that it doesn't compete with the default one, while the other categories
            // stay dressed.
            var look = customization.DefaultLook(Character);
            foreach (var like in who.Outfits.Where(like => like.Category == outfits[i].Category))
                look.Remove(like.Name);
            look[outfits[i].Name] = CharacterCustomizeManager.DefaultColors(who.CategoryOf(outfits[i]));
            foreach (bool isSeated in (bool[])[false, true])
            {
                var place = PlaceOf(i, isSeated);
                // The top of the board is level with the figure's place. The corners are in the
                // space of the shelves, which is why the mesh is later added to that same object.
                board.Box("Plain", place.Position + new Vector3(-0.45f, -0.05f, -0.6f), place.Position + new Vector3(0.45f, 0, 0.45f));
                var figure = shelves
                    .AddChild(outfits[i].Name, at: place)
                    .Add(
                        new PosedFigure
                        {
                            IsSeated = isSeated,
                            Name = Character,
                            Look = look,
                        }
                    );
                await Wait.Until(() => figure.IsReady, atMost: 30);
            }
        }

        shelves.Add(new MeshView { Packed = new PackedModel(board.Mesh) });
        // Half of the 0.8 between standing and sitting, and half way down the shelves: 20 outfits
        // give 20 / 8 = 2 in whole numbers, so the height is 1 - 1 * 2.15 = -1.15.
        var middle = new Vector3(-0.4f, 1 - outfits.Length / InARow / 2f * ShelfHeight, Distance);
        var eye = shelves.AddChild("Camera", at: Pose.At(middle, new Vector3(0, 180, 0)));
        eye.Add(new Viewpoint { FieldOfView = 32 });
        eye.Add(new FreeCamera());
    }
}
