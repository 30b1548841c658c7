using System.Runtime.CompilerServices;
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Outfit;

/// <summary>A garment fitted to one body: its meshes, and the solid that hides what is below.</summary>
public sealed record Fitted(IReadOnlyList<SkinnedMesh> Levels, Field Solid);

/// <summary>Cuts garments to a body. Cloth is the surface a little off the body, hung, folded and trimmed.</summary>
public sealed partial class Tailor(BareBody body)
{
    private readonly BodyPlan _plan = body.Plan;

    public Fitted Fit(GarmentDesign design)
    {
        var panels = new List<Panel>();
        var solid = design.Category switch
        {
            Category.Hair => Hair(design, panels),
            Category.Beard => Beard(design, panels),
            Category.Top or Category.Jacket => Top(design, panels),
            Category.Bottom => design.Skirt > 0 ? Skirt(design, panels) : Trousers(design, panels),
            Category.Shoes => Shoes(design, panels),
            Category.Gloves => Gloves(design, panels),
            _ => Hat(design, panels),
        };
        var charts = new Charts(_plan);
        var levels = body.Modeller.Make(panels.ConvertAll(p => p.Map != null ? p : p with { Chart = charts.Of, Map = charts.Map }));
        if (design.Category == Category.Hair && HairClay.ShowsForehead(design.Hair))
            levels[0].Append(new HairFringe(HairClay.Edge(design.Hair), body.Head, _plan).AroundForehead());
        if (design.Category == Category.Beard && design.Length > 0)
            levels[0].Append(new HairFringe(HairClay.BeardEdge, body.Head, _plan).AboveBeard());
        return new Fitted(levels, solid);
    }

    /// <summary>
    /// A raised band on a garment. It fades into the cloth instead of ending in a step, so that its outline is where
    /// the two surfaces cross: crisp on any mesh.
    /// </summary>
    /// <param name="across">Distance from the middle of the band.</param>
    private static Field Band(Field cloth, Func<Vector3, float> across, float half, float lift) => new Derived(cloth, (c, p) =>
        {
            var x = MathF.Abs(across(p)) / half;
            // It ends at 1.6. Farther off its distance must not grow too steeply, or who asks from there takes it for out of reach.
            var fade = MathF.Min(x, 2);
            return Fillet.Common(c.At(p) - lift * (1 - fade * fade * fade), (x - 1.6f) * half, .006f);
        });

    /// <summary>The inside of sleeves and hems, seen through the opening, is dark.</summary>
    private static Func<Vector3, Vector3, Vector3> Inside(Field under, float gap) =>
        (p, _) => Vector3.One * float.Lerp(.28f, 1, Smooth(gap * .45f, gap * .85f, under.At(p)));

    /// <summary>Soft creases; the directions cross so that they never look like waves.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float Crease(Vector3 p, float scale)
    {
        p *= scale;
        var a = MathF.Sin(p.Y * 1.0f + p.X * .55f + 1.6f * MathF.Sin(p.X * .8f + p.Z * .9f));
        var b = MathF.Sin(p.Y * 1.7f - p.X * .9f + p.Z * .6f + 1.3f * MathF.Sin(p.Y * .5f + p.Z));
        return MathF.Abs(a) * .6f + MathF.Abs(b) * .4f - .55f;
    }

    private float ArmWay(Vector3 p, out Side side)
    {
        side = p.X > 0 ? Side.Right : Side.Left;
        Vector3 shoulder = _plan[Bone.LeftUpperArm.On(side)],
            wrist = _plan[Bone.LeftHand.On(side)];
        return Vector3.Dot(p - shoulder, Vector3.Normalize(wrist - shoulder)) / Vector3.Distance(shoulder, wrist);
    }

    private Field Hair(GarmentDesign design, List<Panel> panels)
    {
        if (design.Hair == HairStyle.Bald)
            return new Formula(_ => 1);
        var hair = new Resized(HairClay.Model(design.Hair, body.Head), _plan.HeadCentre, _plan.HeadSize);
        var c = _plan.HeadCentre;
        var neck = _plan[Bone.Neck].Y + .02f;
        panels.Add(
            new Panel(
                "Hair",
                hair,
                c - new Vector3(.15f, .27f, .23f),
                c + new Vector3(.15f, .19f, .15f),
                .0046f,
                design.Hair == HairStyle.Buzz ? 2000 : 3400
            )
            {
                Shade = .6f,
                Care = p => HairClay.Care(design.Hair, _plan.ToHead(p)),
                Tint = (p, _) => Vector3.One * HairClay.Shade(design.Hair, _plan.ToHead(p)),
                Chart = p => HairClay.Chart(design.Hair, _plan.ToHead(p)),
                Map = (chart, p) => HairClay.Map(chart, _plan.ToHead(p)),
                // Long hair rests on the back instead of turning stiffly with the head.
                Grip = p =>
                    p.Y > neck
                        ? Grip.To((int)Bone.Head)
                        : new Grip(
                            (byte)Bone.Head,
                            (byte)Bone.Chest,
                            0,
                            0,
                            new Vector4(1 - .7f * Smooth(0, .12f, neck - p.Y), .7f * Smooth(0, .12f, neck - p.Y), 0, 0)
                        ),
            }
        );
        return hair;
    }

    private Field Beard(GarmentDesign design, List<Panel> panels)
    {
        var beard = new Resized(HairClay.Beard(body.Head, design.Length), _plan.HeadCentre, _plan.HeadSize);
        var c = _plan.HeadCentre;
        panels.Add(
            new Panel("Hair", beard, c - new Vector3(.10f, .15f, .04f), c + new Vector3(.10f, .02f, .13f), design.Length > 0 ? .0036f : .0024f, 2400)
            {
                Shade = .4f,
                Chart = _ => 0,
                Map = (_, p) => HairClay.Map(0, _plan.ToHead(p)),
            }
        );
        return new Formula(_ => 1);
    }
}
