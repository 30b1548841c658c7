/*
 * Shapes gloves and hats as distance fields, negative inside, and appends their panels to the
 * caller's list. Gloves are the body's own surface grown outwards and cut around the hand, so they
 * follow the figure's fingers. Hats are modelled around the origin for a head of size 1, and Hat
 * alone moves and scales them to the real head. A hat style supplies a crown, a trim and the room
 * left for hair; the first two become panels and the room is returned.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Outfit;

// What people put on their hands and heads.
public sealed partial class Tailor
{
    private Field Gloves(GarmentDesign design, List<Panel> panels)
    {
        // Without full fingers the glove ends 11.8 cm past the wrist, scaled by hand size. A cut
        // of 1 lies far beyond the fingertips and so removes nothing. The default Sleeve of .42
        // gives open fingers.
        float thick = .0022f,
            cut = design.Sleeve < 1 ? .118f : 1;
        var solid = new Derived(body.Flesh, (f, p) =>
        {
            // One field serves both hands, and the sign of X tells which hand's measures apply.
            var side = p.X > 0 ? Side.Right : Side.Left;
            var open = MathF.Max(_plan.FromHand(p, side, -.030f), _plan.PastWrist(p, side) - cut * _plan.HandSize);
            return Fillet.Common(f.At(p) - thick, open, .002f);
        });
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            // Minimum and maximum are needed below because the fingertip has the smaller X on one
            // side and the larger on the other.
            Vector3 wrist = _plan[Bone.LeftHand.On(side)],
                tip = _plan.FingerTip(Bone.LeftMiddle3.On(side));
            panels.Add(
                new Panel("Glove", solid, Vector3.Min(wrist, tip) - new Vector3(.08f), Vector3.Max(wrist, tip) + new Vector3(.08f), .0032f, 1500)
            );
            // Covers the stretch from 2.1 cm to .3 cm before the wrist, 1.8 mm above the glove so
            // that the two surfaces don't coincide.
            var strap = new Derived(solid, (s, p) => Fillet.Common(s.At(p) - .0018f, MathF.Abs(_plan.PastWrist(p, side) + .012f) - .009f, .002f));
            panels.Add(new Panel("GloveTrim", strap, wrist - new Vector3(.07f), wrist + new Vector3(.07f), .0045f, 260));
        }
        return solid;
    }

    private Field Hat(GarmentDesign design, List<Panel> panels)
    {
        // Origin of the hat's own space: everything the style methods return is measured from
        // here.
        var c = _plan.HeadCentre;
        var (crown, trim, room) = design.Hat switch
        {
            HatStyle.Cap => Cap(),
            HatStyle.Beanie => Beanie(),
            _ => Helmet(),
        };
        var isHelmet = design.Hat == HatStyle.Helmet;
        Add("Hat", crown, .0056f, isHelmet ? 3000 : 1500);
        Add("HatTrim", trim, .0040f, isHelmet ? 1500 : 1100);
        return new Resized(room, c, _plan.HeadSize);

        // The helmet's box reaches 17 cm below the head's centre instead of 3, because its chin
        // part goes that much lower. Everything is bound to the head bone alone, so a hat moves
        // rigidly.
        void Add(string slot, Field shape, float cell, int triangles) =>
            panels.Add(
                new Panel(
                    slot,
                    new Resized(shape, c, _plan.HeadSize),
                    c - new Vector3(.17f, isHelmet ? .17f : .03f, .19f),
                    c + new Vector3(.17f, .20f, .21f),
                    cell,
                    triangles
                )
                {
                    Grip = _ => Grip.To((int)Bone.Head),
                }
            );
    }

    /// <summary>Room for the hair that a hat presses flat.</summary>
    private static Formula Above(Ellipsoid skull) => new(p => MathF.Max(skull.At(p) - .045f, .046f - p.Y - p.Z * .10f));

    /// <summary>
    /// Cap and beanie both grow from this form, so a change here moves their crowns and their hair
    /// room together.
    /// </summary>
    private static Ellipsoid Skull => new(new(0, .040f, -.018f), new(.0845f, .094f, .1045f));

    private static (Field Crown, Field Trim, Field Room) Cap()
    {
        var skull = Skull;
        // The lower edge is the slope Y = .040 - .10 Z, so the cap sits lower at the forehead than
        // at the back: .032 at Z = .08 and .052 at Z = -.12.
        var crown = new Formula(p => Fillet.Common(skull.At(p) - .002f, .040f - p.Y - p.Z * .10f, .004f));
        var plate = new Ellipsoid(new(0, .050f, .075f), new(.076f, .30f, .086f));
        var peak = new Formula(p =>
        {
            // A sheet 7 mm thick that drops forwards and bends down at the sides. At Z = .1 its
            // middle lies at .050 for X = 0 and at about .030 for X = .06.
            var flat = MathF.Abs(p.Y - .056f + p.Z * .16f + p.X * p.X * 5.5f - .010f) - .0035f;
            // A fixed Y turns the ellipsoid into an upright column, used only as the peak's
            // outline. The cut leaves the peak 4 mm inside the skull form, so no gap opens to the
            // crown.
            return Fillet.Cut(Fillet.Common(plate.At(p with { Y = .05f }), flat, .003f), skull.At(p) + .004f, .002f);
        });
        return (crown, peak, Above(skull));
    }

    private static (Field Crown, Field Trim, Field Room) Beanie()
    {
        var skull = Skull;
        var crown = new Formula(p =>
        {
            // The 26 ribs swing between 2 and 10 mm and fade out towards the top, where they would
            // run together in a point.
            var ribs = .006f + .004f * MathF.Sin(MathF.Atan2(p.X, p.Z) * 26) * Smooth(.14f, .09f, p.Y);
            return Fillet.Common(skull.At(p) - ribs, .040f - p.Y - p.Z * .10f, .004f);
        });
        // At 12.5 mm it clears the highest ribs, so they can't poke through.
        var cuff = new Formula(p => Fillet.Common(skull.At(p) - .0125f, MathF.Abs(p.Y - .056f + p.Z * .10f) - .018f, .008f));
        return (crown, cuff, Above(skull));
    }

    /// <summary>A racing helmet with its visor up, so that one still sees who is inside.</summary>
    private static (Field Crown, Field Trim, Field Room) Helmet()
    {
        const float Shell = .016f;
        var dome = new Ellipsoid(new(0, .030f, -.012f), new(.118f, .122f, .138f));
        var chin = new Ellipsoid(new(0, -.050f, .018f), new(.098f, .070f, .112f));
        var window = new RoundBox(new(0, -.006f, .125f), new(.082f, .036f, .075f), .02f);
        float Outside(Vector3 p) => Fillet.Join(dome.At(p), chin.At(p), .035f);
        var crown = new Formula(p =>
        {
            // Taking away the same form shrunk by the shell's thickness leaves a wall of 1.6 cm.
            var hollow = Fillet.Cut(Outside(p), Outside(p) + Shell, .004f);
            // The cut at -.098 opens the helmet below, since the chin form would otherwise close
            // it at -.12.
            return Fillet.Cut(Fillet.Common(hollow, -.098f - p.Y, .006f), window.At(p), .006f);
        });
        // The raised visor, and a stripe over the top.
        var trim = new Formula(p =>
        {
            var visor = Fillet.Common(Outside(p) - .006f, MathF.Max(MathF.Abs(p.Y - .066f) - .028f, -p.Z - .01f), .006f);
            var stripe = Fillet.Common(Outside(p) - .0018f, MathF.Max(MathF.Abs(p.X) - .020f, .07f - p.Y), .002f);
            // Removing all that lies deeper than 4 mm leaves thin layers rooted in the shell.
            return Fillet.Cut(MathF.Min(visor, stripe), Outside(p) + .004f, .002f);
        });
        // Room for hair ends in the middle of the shell, 8 mm under its outer surface.
        return (crown, trim, new Formula(p => Outside(p) + Shell * .5f));
    }
}
