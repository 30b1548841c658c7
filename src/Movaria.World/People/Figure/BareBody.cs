using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Face;
using Movaria.People.Meshes;
using Movaria.Rendering;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Figure;

/// <summary>A body without clothes, as a solid and as meshes; clothes are fitted on it.</summary>
public sealed class BareBody
{
    private readonly FaceShape _face;

    public BodyPlan Plan { get; }
    internal Sculpture Flesh { get; } = new();

    /// <summary>The head alone, around the point between the eyes.</summary>
    internal Sculpture Head { get; } = new();

    /// <summary>Softer parts of the body, on which clothes hang.</summary>
    internal Sculpture Torso { get; } = new();
    internal Sculpture Arms { get; } = new();
    internal Sculpture Legs { get; } = new();
    internal Modeller Modeller { get; }
    internal Grips Grips { get; }

    /// <param name="pool">Lends the memory to make its skin and clothes.</param>
    public BareBody(BodyShape shape, FaceShape face, ScratchPool pool)
    {
        _face = face;
        Plan = new BodyPlan(shape);
        Grips = new Grips(Plan);
        Modeller = new Modeller(Grips.At, pool, .64f, .08f);
        HeadClay.Model(Head, shape, face);
        BodyClay.Torso(Flesh, Plan);
        BodyClay.Limbs(Flesh, Plan);
        BodyClay.Extremities(Flesh, Plan);
        Flesh.Add(new Resized(Head, Plan.HeadCentre, Plan.HeadSize), .022f);
        BodyClay.Torso(Torso, Plan, 1.6f);
        BodyClay.Arms(Arms, Plan);
        BodyClay.Legs(Legs, Plan);
    }

    /// <summary>The whole skin with the face, a mesh for each level of detail.</summary>
    public SkinnedMesh[] Skin()
    {
        float neck = Plan[Bone.Neck].Y,
            top = Plan.HeadCentre.Y + .16f;
        // Where the coarse body ends below the fine head and hands, it dives under them: no seam shows.
        var body = new Derived(Flesh, (flesh, p) => flesh.At(p) + Smooth(-.008f, -.026f, Seam(p)) * .0035f + (Handy(p, -.010f) ? .0022f : 0));
        var jobs = new List<Panel>
        {
            new("Skin", Flesh, new(-.12f, neck - .085f, -.15f), new(.12f, top, .15f), .0036f, 5000)
            {
                Tint = Blush,
                Care = FaceCare,
                Hidden = p => Seam(p) > 0 && p.Y < neck + .03f,
                Shade = .3f,
                ShadeAt = p => Smooth(0, -.06f, Seam(p)) * (1 - .85f * AroundEyes(p)),
            },
            new("Skin", body, new(-.62f, -.01f, -.2f), new(.62f, neck + .05f, .2f), .0105f, 4800)
            {
                Hidden = p => Handy(p) || Seam(p) < -.030f || p.Y > neck + .04f,
                Tint = Blush,
                Slopes = Flesh,
                Care = SeamCare,
                Shade = .2f,
                ShadeAt = p => Smooth(0, .05f, Seam(p)),
            },
        };
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Vector3 a = Plan.HandPoint(side, .05f, .02f, .09f),
                b = Plan.HandPoint(side, -.07f, -.20f, -.06f);
            // The box must hold the hand at 45 degrees.
            Vector3 wrist = Plan[Bone.LeftHand.On(side)],
                tip = Plan.FingerTip(Bone.LeftMiddle3.On(side));
            var low = Vector3.Min(Vector3.Min(a, b), Vector3.Min(wrist, tip)) - new Vector3(.03f);
            var high = Vector3.Max(Vector3.Max(a, b), Vector3.Max(wrist, tip)) + new Vector3(.03f);
            jobs.Add(
                new("Skin", Flesh, low, high, .0030f, 1350)
                {
                    Hidden = p => !Handy(p, -.012f),
                    Tint = Blush,
                    Shade = .2f,
                }
            );
        }
        var levels = Modeller.Make(jobs);
        levels[0].Append(FaceParts.Build(Plan, _face, Head, Grips, simple: false));
        levels[1].Append(FaceParts.Build(Plan, _face, Head, Grips, simple: true));
        return levels;
    }

    /// <summary>Distance outside the line around the base of the neck where head and body meet.</summary>
    private float Seam(Vector3 p) =>
        Vector3.Distance(p, new Vector3(0, Plan[Bone.Neck].Y + .04f + MathF.Max(p.Y - Plan[Bone.Neck].Y - .04f, 0), .004f))
        - Plan.Shape.Pick(.112f, .100f);

    private bool Handy(Vector3 p, float from = .004f) => Plan.FromHand(p, p.X > 0 ? Side.Right : Side.Left, from) < 0;

    /// <summary>Near the finer parts the body must be fine as well, or the light breaks at the seam.</summary>
    private float SeamCare(Vector3 p)
    {
        if (MathF.Abs(Seam(p)) < .035f)
            return 25;
        return Vector3.Distance(p, Plan[Bone.LeftHand.On(p.X > 0 ? Side.Right : Side.Left)]) < .05f ? 25 : 1;
    }

    private float FaceCare(Vector3 p)
    {
        var q = Plan.ToHead(p);
        return q.Z > .03f && q.Y < .035f ? 14
            : q.Y < .03f && (MathF.Abs(q.X) > .06f || q.Y < -.05f) ? 6
            : .6f;
    }

    /// <summary>Deep sockets would look tired.</summary>
    private float AroundEyes(Vector3 p)
    {
        var q = Plan.ToHead(p);
        return q.Z < .03f ? 0 : MathF.Exp(-(Square((MathF.Abs(q.X) - .028f) / .032f) + Square((q.Y - .010f) / .022f)));
    }

    /// <summary>Blood under the skin: warmer cheeks, nose, ears, knuckles, knees.</summary>
    private Vector3 Blush(Vector3 p, Vector3 n)
    {
        var q = Plan.ToHead(p);
        float Spot(float x, float y, float z, float size) =>
            MathF.Exp(-(new Vector3(MathF.Abs(q.X), q.Y, q.Z) - new Vector3(x, y, z)).LengthSquared() / (size * size));
        var warm = Spot(.043f, -.024f, .068f, .020f) * .75f + Spot(0, -.034f, .098f, .013f) * .6f + Spot(.08f, -.008f, -.01f, .02f) * .7f;
        if (p.Y < 1.2f && Handy(p))
            warm += .35f;
        return Vector3.One - new Vector3(.0f, .20f, .17f) * MathF.Min(warm, 1);
    }
}
