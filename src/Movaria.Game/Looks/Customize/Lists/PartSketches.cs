/*
 * Turns car meshes into 204 by 120 pixel images, keyed by part id or by car name. Both entry
 * points fit the given workshop and then read its Model, so they leave it wearing the last fitted
 * parts, and two calls must not use one workshop at the same time. OfParts gathers the meshes
 * first, frames them together and draws each part over a copy of one shared ground; OfKits frames
 * every car by itself. The colours come from functions that map a material name to a vector.
 */
using System.Collections.Frozen;
using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Game.Cars;
using Movaria.Game.Looks.Parts;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using SkiaSharp;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize.Lists;

/// <summary>Draws parts from their own meshes: the part bright, the car around it faint. Any thread may call it.</summary>
public static class PartSketches
{
    private const int Width = 204,
        Height = 120;

    private static readonly Vector4 Primer = new(0.93f, 0.95f, 0.97f, 1),
        Embers = new(1, 0.55f, 0.12f, 1),
        Ghost = new(0.3f, 0.35f, 0.43f, 0.6f);

    private static readonly FrozenDictionary<string, Vector3> Albedos = StandardMaterials.All.ToFrozenDictionary(
        material => material.Name,
        material => material.Albedo
    );

    /// <param name="parts">Of one anchor; all are seen from the same place.</param>
    /// <returns>By part id.</returns>
    public static Dictionary<string, SKImage> OfParts(Workshop workshop, PartChoice stock, IReadOnlyList<CarPartData> parts)
    {
        // The first part decides slot, view and type for the whole list, so the list must not be
        // empty.
        var kind = parts[0].Kind;
        var meshes = parts.ToDictionary(
            part => part.Id,
            part =>
            {
                // The mesh has to be taken before the next part is fitted, as Model follows the
                // last fit.
                workshop.Fit(part.MountedOn(stock));
                return MeshOf(workshop.Model, kind.MeshSlot);
            }
        );
        var (around, above, fill) = ViewOf(kind.AnchorId);
        var ground = new MeshSketch(Width, Height, around, above);
        // One frame around all the meshes keeps their scale equal, so a larger spoiler also looks
        // larger on its tile.
        ground.Frame(meshes.Values, fill);
        if (kind.MeshSlot is { } slot && parts[0].PartType == CarPartType.Exterior)
        {
            workshop.Fit(stock);
            var car = workshop.Model;
            // The slot is left out so that the stock part does not show behind the one being
            // offered.
            ground.Draw((car with { Parts = [.. car.Parts.Where(part => part.Slot != slot)] }).Assemble(interior: false), GhostOf);
            ground.FadeOut();
            // Of the pipes only the lips stick out of the bumper.
            if (slot == Slot.Exhaust)
                ground.SendToBack();
        }

        // Every part needs its own copy of the ground, or the parts would pile up in one picture.
        return parts.ToDictionary(
            part => part.Id,
            part => Drawn(ground.Copy(), meshes[part.Id], IsSlender(part.AnchorId) && !part.IsCarbon ? LiftedColorOf : ColorOf)
        );
    }

    /// <returns>By the id of the car or kit.</returns>
    public static Dictionary<string, SKImage> OfKits(Workshop workshop, IReadOnlyList<CarVariation> kits) =>
        kits.ToDictionary(
            kit => kit.CarName,
            kit =>
            {
                workshop.Fit(kit.Kit?.Parts ?? kit.Design.Parts);
                var car = workshop.Model.Assemble(interior: false);
                var sketch = new MeshSketch(Width, Height, around: 52, above: 10);
                sketch.Frame([car], 0.92f);
                return Drawn(sketch, car, ColorOf);
            }
        );

    /// <summary>
    /// No slot means the wheel. A slot that the car has nothing in gives an empty mesh, and the
    /// tile then shows only its ground.
    /// </summary>
    private static MeshData MeshOf(CarModel car, Slot? slot) =>
        slot is null ? car.Wheel : car.Parts.FirstOrDefault(part => part.Slot == slot)?.Mesh ?? new MeshData();

    private static (float Around, float Above, float Fill) ViewOf(string anchorId) =>
        anchorId switch
        {
            RIM_ANCHOR => (80, 4, 0.94f),
            TIRE_ANCHOR => (28, 8, 0.94f),
            FRONT_BUMPER_ANCHOR => (24, 8, 0.92f),
            BONNET_ANCHOR => (28, 32, 0.88f),
            MIRRORS_ANCHOR => (-30, 10, 0.55f),
            FENDERS_ANCHOR or SKIRTS_ANCHOR => (62, 6, 0.95f),
            ROOF_ANCHOR => (48, 22, 0.8f),
            SPOILER_ANCHOR => (142, 16, 0.94f),
            REAR_BUMPER_ANCHOR => (156, 4, 0.92f),
            EXHAUST_ANCHOR => (164, 2, 0.9f),
            _ => (188, 10, 0.88f),
        };

    private static SKImage Drawn(MeshSketch sketch, MeshData mesh, Func<string, Vector4> colorOf)
    {
        // This draws onto the sketch it is given, so a sketch that is needed again must be copied
        // first.
        sketch.Draw(mesh, colorOf);
        return SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), sketch.ToRgba());
    }

    /// <summary>These are thin and often black: in their own colour they would be lost on a dark tile.</summary>
    private static bool IsSlender(string anchorId) => anchorId is FENDERS_ANCHOR or SKIRTS_ANCHOR or ROOF_ANCHOR or SPOILER_ANCHOR or EXHAUST_ANCHOR;

    /// <summary>
    /// A black material starts at (0.13, 0.14, 0.16) and ends near (0.69, 0.71, 0.73), seven tenths
    /// of the way to Primer.
    /// </summary>
    private static Vector4 LiftedColorOf(string material) => material == "ExhaustThroat" ? Embers : Vector4.Lerp(ColorOf(material), Primer, 0.7f);

    /// <summary>
    /// The square root brightens dark albedos and the offset keeps black visible: 0.25 in red
    /// becomes 0.5 + 0.13 = 0.63, and 0.81 is capped at 1. An unknown material counts as black.
    /// </summary>
    private static Vector4 ColorOf(string material) =>
        material is "BodyPaint" or "PaintSecond"
            ? Primer
            : new Vector4(Vector3.Min(Vector3.One, new Vector3(0.13f, 0.14f, 0.16f) + Vector3.SquareRoot(Albedos.GetValueOrDefault(material))), 1);

    private static Vector4 GhostOf(string material) => material is "BodyPaint" or "PaintSecond" ? Ghost : Ghost * new Vector4(0.4f, 0.4f, 0.4f, 1);
}
