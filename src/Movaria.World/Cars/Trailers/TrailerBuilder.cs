/*
 * Turns a TrailerDesign into the CarModel that cars use too, so a trailer has to fill the same
 * fields. Build places the wheels from the spec, makes one wheel mesh for them, and picks a body
 * and a stand by the form; the stand's hinge must agree with where that stand was drawn.
 */
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Trailers;

/// <summary>Makes trailers from their measures.</summary>
public static class TrailerBuilder
{
    /// <summary>Of a car carrier's tracks, above the underside of its bed.</summary>
    public const float DeckHeight = 0.13f;

    public static CarModel Build(TrailerDesign trailer)
    {
        var spec = trailer.Spec;
        var tyre = spec.Axle.Tyre;
        bool isHeavy = trailer.Form == TrailerForm.SemiTrailer;
        var mounts = new List<WheelMount>();
        for (int axle = 0; axle < spec.Axles; axle++)
        {
            float z = ((spec.Axles - 1) / 2f - axle) * spec.AxleSpacing;
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                mounts.Add(new(new(side * spec.Axle.Track / 2, tyre.Radius, z), Left: side < 0, Steered: false, Rear: axle > 0));
        }

        var wheel = new WheelBuilder(
            tyre.Radius,
            tyre.Radius * (isHeavy ? 0.57f : 0.6f),
            tyre.Width,
            RimCatalog.Styles["steel"],
            Detail.Full
        ).Wheel();
        // A form without an arm of its own is built as a semi-trailer, though isHeavy would be
        // false for it.
        var (body, stand) = trailer.Form switch
        {
            TrailerForm.Box => (BoxTrailer.Body(spec), Drawbar.JockeyWheel(spec)),
            TrailerForm.CarCarrier => (CarCarrier.Body(spec), Drawbar.JockeyWheel(spec)),
            _ => (SemiTrailer.Body(spec), SemiTrailer.Legs(spec)),
        };
        // The legs turn 0.02 below their top, the jockey wheel at the level of the beams.
        float hinge = isHeavy ? spec.FloorHeight - 0.12f : Drawbar.Height;
        return new CarModel
        {
            Parts = [new(Slot.Shell, body), new(Slot.Stand, stand, new Vector3(0, hinge, spec.StandAt), Vector3.UnitX)],
            Mounts = mounts,
            Wheel = wheel,
            RearWheel = wheel,
            Brake = new MeshData(),
            Anchors = new Dictionary<string, Vector3>(),
        };
    }
}
