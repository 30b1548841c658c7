/*
 * Shapes tops and jackets as distance fields, negative inside the cloth, and appends their panels
 * to the caller's list. Top directs the work: TopCut fixes the measures and edge lines, Body and
 * Sleeves grow cloth from the figure, Sewn joins them, and WithFront opens or shapes the front.
 * Trim, fasteners, collars, hood and pouch come last because they rest on those fields. The uncut
 * trunk, the cut trunk and the sewn garment stay separate, since later steps need different
 * stages. The field returned is the cloth, plus the neck area under a standing collar.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Outfit;

public sealed partial class Tailor
{
    private Field Top(GarmentDesign d, List<Panel> panels)
    {
        // Comes first, because every later step measures hem, neckline, cuffs and front opening
        // with this one object.
        var cut = new TopCut(this, d);
        var whole = Body(d, cut);
        // Subtracting .0045 lets the cloth run 4.5 mm past the neckline, so it ends inside the
        // rolled edge. The uncut trunk is kept as well, because the bands along the neckline are
        // taken from it.
        var torso = new Derived(whole, (t, p) => Fillet.Common(Fillet.Common(t.At(p), cut.Hem(p), .006f), cut.Neckline(p) - .0045f, .008f));
        var arms = Sleeves(d, cut);
        // Beside the face even a rolled edge looks rough: a closed neckline gets a finer mesh on top.
        if (d.Front != Front.Open && d.Collar is not (Collar.High or Collar.Shirt))
            panels.Add(
                new Panel(
                    Main(d),
                    Band(whole, cut.Neckline, .0100f, .0055f),
                    new(-.17f, cut.Point - .03f, -.16f),
                    new(.17f, cut.Neck + .11f, .20f),
                    .0048f,
                    1400
                )
                {
                    Shade = .5f,
                }
            );
        var both = Sewn(d, cut, whole, torso, arms);
        // Adding to a distance draws the surface in and subtracting pushes it out. So a zip lies
        // in a groove 2 mm deep, and buttons sit on a flat strip raised by 2.2 mm, about 3.5 cm
        // wide.
        var cloth = WithFront(d, cut, whole, both);
        var tint = Inside(body.Flesh, d.Thick);
        // Sleeves past .6 of the arm get a larger triangle budget for the extra surface. Care
        // tests the neckline before the hem, so the higher value wins where both are near.
        panels.Add(
            new Panel(Main(d), cloth, cut.Low, cut.High, .0085f, d.Sleeve > .6f ? 4200 : 3000)
            {
                Tint = tint,
                Shade = .5f,
                Care = p =>
                    MathF.Abs(cut.Neckline(p)) < .016f ? 12
                    : MathF.Abs(cut.Hem(p)) < .014f ? 6
                    : 1,
            }
        );

        if (d.Cuffs)
            AddCuffs(d, cut, panels, torso, arms, tint);
        if (d.Stripe)
            AddStripe(d, cut, panels, torso);
        // Takes both stages of the cloth: the zip is laid on the one before the groove is made,
        // the buttons on the finished one.
        AddFastener(d, cut, panels, both, cloth);
        if (d.Collar == Collar.Shirt)
            ShirtCollar(d, panels);
        var collar = d.Collar == Collar.High ? StandingCollar(d, panels) : null;
        if (d.Collar == Collar.Hood)
            Hood(d, panels, cloth);
        if (d.Pockets)
            Pouch(d, panels, cloth, cut.HemHeight);
        // A standing collar adds the part of the neck it covers; shirt collar and hood add nothing
        // to the result.
        return collar == null ? cloth : new Sculpture().Add(cloth, 0).Add(collar, 0);
    }

    /// <summary>The cloth around the trunk, before it is cut at hem and neck.</summary>
    private Derived Body(GarmentDesign d, TopCut cut)
    {
        var shape = _plan.Shape;
        // Only positive Weight deepens the front. The width from TopCut, in contrast, follows
        // Weight in both directions.
        float hips = _plan[Bone.Hips].Y,
            chest = cut.Chest,
            hem = cut.HemHeight,
            gap = d.Thick,
            loose = d.Loose,
            w = cut.Width,
            f = shape.Pick(.108f, .092f) * (1 + MathF.Max(shape.Weight, 0) * .3f),
            b = shape.Pick(.108f, .094f),
            fall = shape.Pick(1, .97f) + loose * .08f;
        // This form hangs straighter than the trunk and bridges its hollows. Loose fills the waist
        // most: at .4 the second section is .916 of the full width, at 1 it is all of it. The
        // lowest section lies 2 cm under the hem, so that the cut makes the edge.
        var drape = new Loft(
            Vector3.Zero,
            Vector3.UnitY,
            Vector3.UnitZ,
            .02f,
            .05f,
            new(hem - .02f, w * fall * (.96f + loose * .06f), f * (.90f + loose * .16f), b * (.98f + loose * .12f)),
            new(float.Lerp(hem, chest, .45f), w * (.86f + loose * .14f), f * (.80f + loose * .2f), b * (.78f + loose * .2f)),
            new(chest + .02f, w * (.93f + loose * .06f), f * (.90f + loose * .06f), b * .92f),
            new(chest + .11f, w * .95f, f * .92f, b * .96f)
        );
        return new Derived(body.Torso, (t, p) =>
        {
            // Folds fade out between 6 cm below and 13 cm above the chest joint, which leaves the
            // shoulders smooth.
            var folds = Crease(p, 26) * cut.Creases * Smooth(chest + .13f, chest - .06f, p.Y);
            // Below the waist it hangs over trousers.
            var over = gap + .010f * Smooth(hips + .12f, hips + .04f, p.Y);
            // The legs join in only near and below the hips, so that a long top covers the thighs
            // as well as the trunk.
            var hip = p.Y < hips + .09f ? Fillet.Join(t.At(p), body.Legs.At(p), .035f) : t.At(p);
            // The fitted and the hanging form are blended before the folds are added, so the folds
            // run on across the place where they meet.
            return Fillet.Join(hip - over, drape.At(p) - gap * .7f, .03f) + folds;
        });
    }

    private Derived Sleeves(GarmentDesign d, TopCut cut) => new(body.Arms, (a, p) =>
        {
            // Position along the arm as a fraction, on the same scale as Sleeve, where 1 is the
            // wrist.
            var way = ArmWay(p, out _);
            // Cloth gathers at the elbow and above the cuff.
            var gather = MathF.Exp(-Square((way - .54f) / .13f)) + MathF.Exp(-Square((way - d.Sleeve + .05f) / .09f)) * .8f;
            // Slack grows from the shoulder to .4 of the arm; sleeves longer than .7 narrow again
            // towards the wrist. With Loose 1 and Thick .008 a long sleeve stands off by .0184 in
            // the middle and by .0121 at the wrist.
            var ease = d.Thick * .8f + d.Loose * (.003f + .009f * Smooth(0, .4f, way) * (d.Sleeve > .7f ? 1 - Smooth(.7f, 1, way) * .7f : 1));
            return Fillet.Common(a.At(p) - ease + Crease(p, 44) * cut.Creases * (.35f + gather), cut.Cuff(p), .005f);
        });

    private static Sculpture Sewn(GarmentDesign d, TopCut cut, Field whole, Field torso, Field arms)
    {
        // The radius given with each part sets how softly it blends with what is already there; 0
        // suits the first one.
        var both = new Sculpture().Add(torso, 0);
        // A rolled edge keeps neckline and hem smooth on a coarse mesh.
        both.Add(Band(whole, cut.Neckline, .0095f, .0045f), .0015f);
        // With cuffs the knitted band from AddCuffs covers the hem, so the rolled edge is left
        // out.
        if (!d.Cuffs)
            both.Add(Band(whole, p => cut.Hem(p) + .004f, .0100f, .0022f), .0015f);
        // A Sleeve of .02 or less means sleeveless. The wide blend of 5 cm rounds the armpit,
        // where a sharp seam would otherwise show.
        if (d.Sleeve > .02f)
            both.Add(arms, .050f);
        return both;
    }

    /// <summary>An open jacket has rolled edges; the cloth rises a little to a zip, and sinks below a row of buttons.</summary>
    private static Field WithFront(GarmentDesign d, TopCut cut, Field whole, Field both) =>
        d.Front switch
        {
            Front.Open => new Derived(
                new Sculpture()
                    .Add(both, 0)
                    .Add(
                        new Derived(Band(whole, p => cut.Gap(p) - .007f, .0085f, .0035f), (band, p) =>
                            MathF.Max(band.At(p), MathF.Max(cut.Hem(p), cut.Neckline(p)))
                        ),
                        .0015f
                    ),
                (c, p) => Fillet.Cut(c.At(p), cut.Gap(p), .005f)
            ),
            Front.Zip => new Derived(both, (c, p) => c.At(p) + (p.Z > 0 ? .0020f * MathF.Exp(-Square(p.X / .009f)) : 0)),
            Front.Buttons => new Derived(both, (c, p) => c.At(p) - (p.Z > 0 ? .0022f * Smooth(.019f, .016f, MathF.Abs(p.X)) : 0)),
            _ => both,
        };

    private void AddCuffs(GarmentDesign d, TopCut cut, List<Panel> panels, Field torso, Field arms, Func<Vector3, Vector3, Vector3> tint)
    {
        const float edge = .020f;
        // The band's line lies one half-width above the hem, so its lower side falls on the hem
        // itself. On an open jacket the same gap as in the cloth is cut out, otherwise the band
        // would bridge the front.
        var hemBand = Band(torso, p => cut.Hem(p) + edge, edge, .0055f);
        panels.Add(
            new Panel(
                Trim(d),
                d.Front == Front.Open ? new Derived(hemBand, (band, p) => Fillet.Cut(band.At(p), cut.Gap(p), .004f)) : hemBand,
                new(-.3f, cut.HemHeight - .02f, -.25f),
                new(.3f, cut.HemHeight + .08f, .25f),
                .0080f,
                520
            )
            {
                Tint = tint,
            }
        );
        // The same limit as in Sewn: without sleeves there is nothing for a cuff to sit on.
        if (d.Sleeve <= .02f)
            return;
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            // A point on the straight line from shoulder to hand is close enough here, since it
            // only centres a box with 10 cm to each side; the cuff's true place comes from the
            // line in Cuff.
            var at = Vector3.Lerp(_plan[Bone.LeftUpperArm.On(side)], _plan[Bone.LeftHand.On(side)], d.Sleeve);
            panels.Add(
                new Panel(
                    Trim(d),
                    Band(arms, p => cut.Cuff(p) + edge * .8f, edge * .8f, .0055f),
                    at - new Vector3(.1f),
                    at + new Vector3(.1f),
                    .0060f,
                    260
                )
                {
                    Tint = tint,
                }
            );
        }
    }

    /// <summary>
    /// The stripe is centred 4.5 cm above the chest joint and ends 4 mm short of the trunk's half
    /// width, so it doesn't run on into the sleeves. Its box keeps the sideways extent of the top
    /// but only 10 cm of height.
    /// </summary>
    private static void AddStripe(GarmentDesign d, TopCut cut, List<Panel> panels, Field torso) =>
        panels.Add(
            new Panel(
                Trim(d),
                new Derived(Band(torso, p => p.Y - cut.Chest - .045f, .028f, .0050f), (c, p) =>
                    Fillet.Common(c.At(p), MathF.Abs(p.X) - cut.Width + .004f, .01f)
                ),
                cut.Low with
                {
                    Y = cut.Chest,
                },
                cut.High with
                {
                    Y = cut.Chest + .1f,
                },
                .0072f,
                1100
            )
            {
                Hidden = p => MathF.Abs(p.X) > cut.Width + .05f,
            }
        );

    private static void AddFastener(GarmentDesign d, TopCut cut, List<Panel> panels, Field both, Field cloth)
    {
        float hem = cut.HemHeight,
            neck = cut.Neck;
        if (d.Front is Front.Zip)
            panels.Add(
                new Panel(Trim(d), Band(both, p => p.X, .0050f, .0032f), new(-.02f, hem - .02f, 0), new(.02f, neck + .05f, .26f), .0038f, 900)
            );
        if (d.Front is Front.Buttons)
            for (var i = 0; i < 6; i++)
            {
                // Six buttons spread evenly from 4 cm above the hem to 10 cm below the neck joint.
                // With those at .90 and 1.40 they go from .94 to 1.30 in steps of .072. Each
                // starts in front of the chest and is settled on the cloth.
                var at = cloth.Settle(new Vector3(0, float.Lerp(hem + .04f, neck - .10f, i / 5f), .13f + d.Thick), 5);
                panels.Add(
                    new Panel(Trim(d), new Ellipsoid(at, new(.0058f, .0058f, .0026f)), at - new Vector3(.01f), at + new Vector3(.01f), .0028f, 60)
                );
            }
    }

    /// <summary>
    /// The category's name doubles as the slot name, which agrees with GarmentDesign.Slot for tops
    /// and jackets.
    /// </summary>
    private static string Main(GarmentDesign d) => d.Category.ToString();

    /// <summary>
    /// Gives names such as "JacketTrim", the form in which the design's colours are keyed.
    /// </summary>
    private static string Trim(GarmentDesign d) => d.Category + "Trim";

    /// <summary>Distance to the bare neck as a straight column: collars stand around it instead of following every curve.</summary>
    private Field NeckColumn() =>
        new Stick(
            _plan[Bone.Neck] + new Vector3(0, -.12f, .004f),
            _plan[Bone.Head] + new Vector3(0, .03f, -.006f),
            _plan.Shape.Pick(.0600f, .0500f),
            _plan.Shape.Pick(.0560f, .0460f)
        );

    /// <summary>Turtlenecks and jackets.</summary>
    /// <returns>What it hides.</returns>
    private Field StandingCollar(GarmentDesign d, List<Panel> panels)
    {
        var neck = _plan[Bone.Neck];
        // Cloth thicker than 1 cm pushes the collar out further: .008 gives .0084, while .015
        // gives .012 + .002 + .006 = .020.
        var off = d.Thick * .80f + .0020f + MathF.Max(d.Thick - .010f, 0) * 1.2f;
        var collar = new Derived(NeckColumn(), (column, p) =>
        {
            var q = p - neck;
            // Runs from 0 behind the neck to 1 in front. The rim drops from 5 cm above the neck
            // joint at the back to 2.8 cm in front, and the lower edge from 4.5 to 8 cm below it.
            float front = Smooth(-.05f, .060f, q.Z),
                top = .050f - front * .022f,
                bottom = -.045f - front * .035f;
            // The collar widens by 1 mm for every centimetre below the rim, so it spreads onto the
            // shoulders.
            var lean = off + front * .006f + (top - q.Y) * .10f;
            // The absolute value makes a wall 9.6 mm thick out of a solid column. The factor .95
            // tones down the field, which the slanted wall makes steeper than a true distance.
            return Fillet.Common(MathF.Abs(column.At(p) - lean) - .0048f, MathF.Max(q.Y - top, bottom - q.Y), .005f) * .95f;
        });
        // Bone weights are read a fifth of the way towards the neck's axis, so the collar follows
        // the neck more than the shoulders.
        panels.Add(
            new Panel(Trim(d), collar, neck - new Vector3(.14f, .09f, .14f), neck + new Vector3(.14f, .08f, .15f), .0038f, 1300)
            {
                Shade = .35f,
                Grip = p => body.Grips.At(Vector3.Lerp(p, neck with { Y = p.Y }, .2f)),
            }
        );
        // A solid column and not a wall, so the skin inside counts as covered. It stops 6 mm above
        // the neck joint, well under the rim.
        return new Derived(NeckColumn(), (column, p) => Fillet.Common(column.At(p) - off, MathF.Max(p.Y - neck.Y - .006f, neck.Y - .05f - p.Y), 0));
    }

    /// <summary>A stand around the neck that folds down into two points.</summary>
    private void ShirtCollar(GarmentDesign d, List<Panel> panels)
    {
        var neck = _plan[Bone.Neck];
        // Positions are divided by this, so the measures below hold for the larger build and
        // shrink with the smaller one.
        var size = _plan.Shape.Pick(1, .88f);
        // On an open jacket it ends where the cloth does.
        var end = d.Front == Front.Open ? .060f : .034f;
        var collar = new Derived(NeckColumn(), (column, p) =>
        {
            var q = (p - neck) / size;
            // The two points peak where |X| is 1.2 cm more than end, and only in front: at .046
            // for a closed top, at .072 for an open jacket.
            float front = Smooth(-.04f, .050f, q.Z),
                point = MathF.Exp(-Square((MathF.Abs(q.X) - end - .012f) / .017f)) * front;
            float top = .040f - front * .026f,
                bottom = .004f - front * .026f - point * .036f,
                fall = MathF.Max(top - q.Y, 0);
            // The further below the fold, the further the collar stands off, by .46 of the drop at
            // the back and .76 in front. That slope is what makes it look folded over.
            var off = .0080f + d.Thick * .5f + fall * (.46f + .30f * front);
            // In front a wedge is left open. On a closed top it is 3 mm to each side at the fold
            // and 13.8 mm 3 cm lower. Behind the neck, -1 switches the cut off.
            var open = q.Z > 0 ? (d.Front == Front.Open ? end + fall * .10f : .003f + fall * .36f) - MathF.Abs(q.X) : -1;
            return MathF.Max(Fillet.Common(MathF.Abs(column.At(p) - off) - .0042f, MathF.Max(q.Y - top, bottom - q.Y) * size, .005f), open) * .85f;
        });
        panels.Add(
            new Panel(Main(d), collar, neck - new Vector3(.14f, .11f, .14f), neck + new Vector3(.14f, .07f, .17f), .0026f, 4200) { Shade = .3f }
        );
    }

    private void Hood(GarmentDesign d, List<Panel> panels, Field cloth)
    {
        var neck = _plan[Bone.Neck];
        var size = _plan.Shape.Pick(1, .88f);
        var hood = new Sculpture();
        // A thick roll that lies around the neck and sinks into a pocket on the back.
        var last = Vector3.Zero;
        // Fifteen points make fourteen pieces. The angle runs from -2.65 to 2.65 with 0 at the
        // back, so about .98 of a radian stays open under the chin.
        for (var i = 0; i <= 14; i++)
        {
            var a = (i / 14f - .5f) * 5.3f;
            var at =
                neck + new Vector3(MathF.Sin(a) * .094f * size, .030f - .066f * Smooth(-.5f, 1, -MathF.Cos(a)), -MathF.Cos(a) * .084f * size - .012f);
            // The roll is thickest at the back, 3 cm in radius, and thins to about 1.8 cm at its
            // front ends.
            var thick = (.017f + .013f * (MathF.Cos(a) * .5f + .5f)) * size;
            if (i > 0)
                hood.Add(new Stick(last, at, thick, thick), .012f);
            last = at;
        }
        hood.Add(new Ellipsoid(neck + new Vector3(0, -.050f, -.105f), new Vector3(.086f, .078f, .034f) * size), .03f);
        var folded = new Derived(hood, (h, p) => h.At(p) + Crease(p, 48) * .0035f);
        panels.Add(new Panel(Main(d), folded, neck - new Vector3(.16f, .16f, .19f), neck + new Vector3(.16f, .08f, .13f), .0062f, 1300));
        foreach (var s in new[] { -1, 1 })
        {
            var cord = new Sculpture();
            Vector3 top = Vector3.Zero,
                above = Vector3.Zero;
            for (var i = 0; i < 6; i++)
            {
                // Each point is settled on the cloth and then brought forward by the cord's own
                // radius, so the cord lies on the surface instead of half inside it.
                var at = cloth.Settle(neck + new Vector3(s * (.038f + i * .0012f), -.078f - i * .024f, .13f), 8) + new Vector3(0, 0, .0026f);
                if (i == 0)
                    top = at;
                else
                    cord.Add(new Stick(above, at, i == 5 ? .0036f : .0026f, i == 5 ? .0040f : .0026f), .001f);
                // The first point only marks where the cord begins; from the second on, a piece
                // joins each point to the one before. The last piece is thicker and forms the
                // cord's end.
                above = at;
            }
            panels.Add(new Panel(Trim(d), cord, top - new Vector3(.04f, .17f, .08f), top + new Vector3(.04f, .03f, .08f), .0030f, 220));
        }
    }

    private void Pouch(GarmentDesign d, List<Panel> panels, Field cloth, float hem)
    {
        var pouch = new Derived(cloth, (c, p) =>
        {
            // Straight sides up to 10 cm above the hem, then slanting inwards: the half width of
            // 11.8 cm has shrunk to 6.85 cm at 19 cm above the hem.
            var slant = MathF.Abs(p.X) - .118f + MathF.Max(p.Y - hem - .10f, 0) * .55f;
            var inside = MathF.Max(slant, MathF.Abs(p.Y - hem - .125f) - .072f);
            // The pouch stands 4.8 mm off the cloth from 6 mm inside its outline, is level with it
            // at the outline and sinks below it outside, so the edge seems sewn down. Behind the
            // body a constant positive distance keeps a second pouch from forming.
            return p.Z < 0 ? .1f : Fillet.Common(c.At(p) - .0048f * Math.Clamp(-inside / .006f, -1, 1), inside - .006f, .003f);
        });
        panels.Add(new Panel(Main(d), pouch, new(-.15f, hem + .02f, .0f), new(.15f, hem + .23f, .26f), .0065f, 700));
    }

    /// <summary>The measures of one top, and the lines where its cloth ends: each is a distance, negative on the cloth.</summary>
    private sealed class TopCut
    {
        private readonly Tailor _tailor;
        private readonly GarmentDesign _design;
        private readonly Stick _hole;

        public TopCut(Tailor tailor, GarmentDesign d)
        {
            (_tailor, _design) = (tailor, d);
            var (plan, shape) = (tailor._plan, tailor._plan.Shape);
            (Chest, Neck, HemHeight) = (plan[Bone.Chest].Y, plan[Bone.Neck].Y, plan[Bone.Hips].Y - d.Length);
            Width = shape.Pick(.166f, .134f) * (1 + shape.Weight * .1f);
            // Thickness limits the creases: with Loose .4 and Thick .008 the first term gives
            // .0042, but .0024 is used.
            Creases = MathF.Min(.0026f + d.Loose * .0040f, d.Thick * .30f);
            // The hole for the neck is a ball with a chimney: it meets the sloping cloth squarely all the way round.
            var wide =
                shape.Pick(1, .86f)
                * d.Collar switch
                {
                    Collar.Wide => 1.50f,
                    Collar.Vee => 1.08f,
                    Collar.Shirt or Collar.High => .86f,
                    Collar.Hood => 1.12f,
                    _ => 1,
                };
            // A larger hole moves up with its size, so that its lower edge doesn't sink by the
            // full extra radius. A wide collar is set 1.2 cm lower again.
            var middle = new Vector3(0, Neck + .020f * wide - (d.Collar == Collar.Wide ? .012f : 0), .004f);
            _hole = new Stick(middle, middle + new Vector3(0, .25f, 0), .080f * wide, .10f * wide);
            Point = Neck - (d.Collar == Collar.Vee ? .150f : .088f);
        }

        public float Chest { get; }

        public float Neck { get; }

        /// <summary>
        /// Length 0 ends at the hip joint, and .05 ends 5 cm below it.
        /// </summary>
        public float HemHeight { get; }

        /// <summary>The lowest point of the neckline.</summary>
        public float Point { get; }

        /// <summary>Half of that of the trunk.</summary>
        public float Width { get; }

        /// <summary>How deep they are.</summary>
        public float Creases { get; }

        public Vector3 Low => new(-.62f, HemHeight - .05f, -.26f);

        public Vector3 High => new(.62f, Neck + .12f, .26f);

        /// <summary>Of an open jacket: it widens towards the hem and again towards the collar.</summary>
        public float Gap(Vector3 p) =>
            p.Z < -.02f ? .1f : (MathF.Abs(p.X) - .030f - MathF.Max(Chest - p.Y, 0) * .12f - MathF.Max(p.Y - Chest - .10f, 0) * .30f) * .97f;

        /// <summary>
        /// The hem tilts slightly: 10 cm in front of the body's middle it lies 5 mm higher.
        /// </summary>
        public float Hem(Vector3 p) => HemHeight - p.Y + p.Z * .05f;

        public float Neckline(Vector3 p)
        {
            var cut = _hole.At(p);
            // Thick cloth would climb the neck.
            if (_design.Thick > .010f)
                cut = Fillet.Join(cut, Neck + .030f + _design.Thick * .4f + MathF.Max(MathF.Abs(p.X) - .070f, 0) - p.Y, .012f);
            // Adds a wedge to the hole, in front only. At 10 cm above Point it is open 4.2 cm to
            // each side. The factors .92 and .39 have squares that sum to about 1, so the value
            // stays a distance in metres.
            if (_design.Collar is Collar.Vee or Collar.Shirt && p.Z > 0)
                cut = Fillet.Join(cut, MathF.Abs(p.X) * .92f - (p.Y - Point) * .39f, .012f);
            // The hole is negative inside, so the sign is turned to make the cloth the negative
            // side, as for the other edges.
            return -cut;
        }

        /// <summary>
        /// Turns a fraction of the arm into metres, taking 1.88 upper arm lengths as the whole arm.
        /// With an upper arm of .28, a point .1 past the sleeve's end is about 5.3 cm outside the
        /// cloth.
        /// </summary>
        public float Cuff(Vector3 p) => (_tailor.ArmWay(p, out _) - _design.Sleeve) * _tailor._plan.Skeleton.UpperArm * 1.88f;
    }
}
