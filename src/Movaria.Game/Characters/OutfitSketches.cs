/*
 * Renders small pictures of outfits and postures straight from meshes. For an outfit it gathers
 * the garments, cuts the matching piece out of the skin, frames the picture on one or both, and
 * draws them with flat colours chosen by material slot; a posture is solved and drawn as a whole
 * figure. Both end in an image of the same size, and the working meshes are local to each call.
 */
using Movaria.Cars.Drawing;
using Movaria.Game.Characters.Catalogue;
using Movaria.People;
using Movaria.People.Animation.Rig;
using Movaria.Rendering.Meshes;
using SkiaSharp;

namespace Movaria.Game.Characters;

/// <summary>Draws outfits and emotes for the tiles of the dressing room, from their own meshes. Any thread may call it.</summary>
public static class OutfitSketches
{
    private const int Width = 204,
        Height = 120;

    private static readonly Vector4 Cloth = new(0.9f, 0.92f, 0.95f, 1),
        Trim = new(0.5f, 0.56f, 0.63f, 1),
        Hair = new(0.56f, 0.46f, 0.38f, 1),
        Ghost = new(0.36f, 0.42f, 0.5f, 1),
        Ink = new(0.1f, 0.11f, 0.13f, 1);

    /// <param name="person">Wears only what is to be drawn.</param>
    public static SKImage OfOutfit(PersonMaker maker, CharacterRecord person, OutfitCategory category)
    {
        var garments = new MeshData();
        foreach (var garment in maker.ClothesOf(person))
            garments.Append(garment, Matrix4x4.Identity);
        // The picture's lower edge cuts the neck, not the mesh.
        MeshData skin = maker.SkinOf(person).Mesh,
            body = Part(skin, Around(category, neck: 1.44f)),
            framed = Part(skin, Around(category, neck: 1.475f));
        var sketch = new MeshSketch(Width, Height, category == OutfitCategory.Glove ? 70 : 24, category == OutfitCategory.Shoes ? 24 : 6);
        // Keeps one hand, on the same side as the piece of skin that Around selects for gloves.
        if (category == OutfitCategory.Glove)
            garments = Part(garments, p => p.X > 0);
        // Hair and skin are framed together with the head, as is a person without garments, who
        // would leave nothing to frame. The framing piece starts at 1.475 and the drawn one at
        // 1.44, so the neck runs on past the frame.
        sketch.Frame(
            category is OutfitCategory.Hair or OutfitCategory.Skin || garments.Positions.Count == 0 ? [framed, garments] : [garments],
            0.96f
        );
        if (category is OutfitCategory.Hair or OutfitCategory.Skin or OutfitCategory.Glove)
        {
            // Skin is shown in the person's own colours; for hair and gloves the null makes FaceOf
            // paint a neutral dummy.
            var dyes = category == OutfitCategory.Skin ? maker.DyesOf(person) : null;
            sketch.Draw(body, slot => FaceOf(slot, dyes));
        }

        sketch.Draw(garments, slot => slot == "Hair" ? Hair
            : slot == "Hairline" ? Ghost
            : slot.EndsWith("Trim", StringComparison.Ordinal) || slot == "ShoeSole" ? Trim
            : Cloth);
        return Image(sketch);
    }

    public static SKImage OfPosture(CharacterModel model, RigPose pose)
    {
        var posture = new Posture();
        posture.Solve(model.Skeleton, pose);
        // Who tries something on has only the finest.
        var figure = model.Levels[Math.Min(1, model.Levels.Count - 1)].Posed(model.Skeleton, posture);
        var sketch = new MeshSketch(Width, Height, around: 16, above: 4);
        sketch.Frame([figure], 0.96f);
        sketch.Draw(figure, slot => FaceOf(slot, model.Dyes));
        return Image(sketch);
    }

    /// <param name="dyes">The colours of a person; without them it is a dummy that only wears something.</param>
    private static Vector4 FaceOf(string slot, IReadOnlyDictionary<string, Dye>? dyes) =>
        slot switch
        {
            "Eye" or "Teeth" or "Glint" => Cloth,
            "Pupil" or "Lash" or "Mouth" => Ink,
            _ when dyes is not null => dyes.TryGetValue(slot, out var dye) ? new(Vector3.SquareRoot(dye.Colour), 1) : Ghost,
            "Iris" or "Brow" => Ink,
            _ => Ghost,
        };

    /// <summary>
    /// For gloves the neck height plays no part, so the drawn and the framing piece are equal.
    /// Otherwise it takes what lies above the neck and within 0.13 of the middle, which leaves out
    /// the shoulders.
    /// </summary>
    private static Func<Vector3, bool> Around(OutfitCategory category, float neck) =>
        category == OutfitCategory.Glove ? p => p is { X: > 0.4f, Y: < 1.1f and > 0.8f } : p => p.Y > neck && MathF.Abs(p.X) < 0.13f;

    private static MeshData Part(MeshData mesh, Func<Vector3, bool> isSeen)
    {
        var part = new MeshData();
        // Copies all vertices, so the old indices stay valid and the source mesh is not changed by
        // the moves below.
        part.Positions.AddRange(mesh.Positions);
        part.Normals.AddRange(mesh.Normals);
        foreach (var (material, indices) in mesh.SubMeshes)
        {
            // The first corner decides for the whole triangle: with a neck of 1.44, one that
            // starts at 1.43 is dropped even if its other corners are higher.
            for (int i = 0; i < indices.Count; i += 3)
                if (isSeen(mesh.Positions[indices[i]]))
                    part.Part(material).Indices.AddRange([indices[i], indices[i + 1], indices[i + 2]]);
        }

        var used = part.SubMeshes.SelectMany(sub => sub.Indices).ToHashSet();
        // What frames the picture must be seen in it.
        var any = used.Count > 0 ? part.Positions[used.First()] : default;
        // Unused vertices can't be removed without renumbering, so they move onto a used one; if
        // no triangle was kept, they all land on the origin.
        for (int i = 0; i < part.Positions.Count; i++)
            if (!used.Contains(i))
                part.Positions[i] = any;
        return part;
    }

    /// <summary>
    /// The sketch must have these same dimensions: 204 × 120 pixels of 4 bytes are 97,920 bytes.
    /// </summary>
    private static SKImage Image(MeshSketch sketch) =>
        SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), sketch.ToRgba());
}
