/*
 * Turns a species' proportions into a skinned, animatable model. The joints come first, because
 * every later step measures from them. Trunk, legs, head and tail then add rounded shapes to one
 * shared body sculpture and, beside them, record in a flesh map which bone holds which stretch.
 * Parts with a surface of their own, such as eyes, ears, hooves and horns, go into a list of
 * panels instead. The last step puts the body at the head of that list, meshes it all and joins
 * the pieces into one or two looks.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Meshes;
using Movaria.Rendering;

namespace Movaria.People.Animals;

/// <summary>
/// Models an animal and its skeleton. Front legs are "arms", and hang on the spine; the chest joint is the root of the
/// neck, and the thumb joints of the left hand are the tail.
/// </summary>
internal sealed class AnimalBuilder
{
    /// <summary>Metres that one tile of hair covers.</summary>
    private const float FurTile = .05f;

    private readonly Species _kind;
    private readonly Vector3[] _joints = new Vector3[Bones.Count];
    /// <summary>
    /// Answers which bones move a point of the skin. It has to be filled alongside the body, since
    /// Hold looks up its weights here.
    /// </summary>
    private readonly FleshMap _flesh = new();
    private readonly Sculpture _body = new();
    private readonly List<Panel> _panels = [];
    private readonly float _h;

    private AnimalBuilder(Species kind) => (_kind, _h) = (kind, kind.Height);

    /// <summary>
    /// A builder serves for one animal, as its fields only gather and are not reset. PlaceJoints
    /// must run first and Finish last.
    /// </summary>
    public static AnimalModel Build(Species kind)
    {
        var builder = new AnimalBuilder(kind);
        builder.PlaceJoints();
        builder.Trunk();
        foreach (var side in new[] { Side.Left, Side.Right })
            builder.Legs(side);
        builder.HeadAndNeck();
        builder.Tail();
        return builder.Finish();
    }

    /// <summary>
    /// Points forwards and about 23 degrees down, since .42 / 1 is the tangent of that angle.
    /// </summary>
    private static Vector3 FaceWay => Vector3.Normalize(new Vector3(0, -.42f, 1));

    /// <summary>
    /// Measured from the head joint, so it has no meaning until PlaceJoints has filled the array.
    /// The same goes for Nose, which builds on it.
    /// </summary>
    private Vector3 Skull => this[Bone.Head] + new Vector3(0, .25f, .35f) * (_kind.Head * _h);

    private Vector3 Nose => Skull + FaceWay * ((_kind.Head * .65f + _kind.Muzzle) * _h) + new Vector3(0, -.12f * _kind.Head * _h, 0);

    /// <summary>
    /// Takes shares of the animal's height and gives metres, so the same numbers fit a species of
    /// any size. Values already multiplied by _h must not pass through it again.
    /// </summary>
    private Vector3 P(float x, float y, float z) => new Vector3(x, y, z) * _h;

    private Vector3 this[Bone bone] => _joints[(int)bone];

    private void PlaceJoints()
    {
        // Half the length: the body reaches from about -l at the rump to +l at the chest, along Z.
        float l = _kind.Length * .5f,
            w = _kind.Width;
        // Joints without use stay at the head, where they do no harm.
        var head = P(0, .86f + _kind.Neck.Y, l - .04f + _kind.Neck.X);
        // This also places the head joint itself, which gets no line of its own below, and the
        // jaw, which therefore swings about the same point.
        Array.Fill(_joints, head);
        _joints[(int)Bone.Hips] = P(0, .84f, -l + .10f);
        _joints[(int)Bone.Spine] = P(0, .84f, -.06f);
        var root = _joints[(int)AnimalModel.NeckRoot] = P(0, .78f, l - .10f);
        _joints[(int)Bone.Neck] = Vector3.Lerp(root, head, .52f) + P(0, -.015f, .01f);
        // The grazing pose bows the neck until this joint is near the ground, so moving it changes
        // how deep the animal bends. Nose reads the head joint, which is already filled in.
        _joints[(int)AnimalModel.Mouth] = Nose;
        float r = _kind.Head * _h;
        foreach (var (side, s) in new[] { (Side.Left, -1), (Side.Right, 1) })
            _joints[(int)AnimalModel.LeftEar.On(side)] = Skull + new Vector3(s * r * .62f, r * .62f, -r * .30f);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            float s = side == Side.Right ? 1 : -1;
            // Takes the left bone and mirrors it: On(side) picks the bone, and s turns x negative
            // for the left.
            void Set(Bone left, float x, float y, float z) => _joints[(int)left.On(side)] = P(s * x, y, z);
            Set(Bone.LeftClavicle, w * .55f, .80f, l - .16f);
            Set(Bone.LeftUpperArm, w * .66f, .66f, l - .06f);
            Set(Bone.LeftForeArm, w * .66f, .50f, l - .17f);
            Set(Bone.LeftHand, w * .62f, .25f, l - .13f);
            // Halfway between two joints set just above, so it must come after them. At heights
            // .50 and .25 it lands at .375, on the straight line between them.
            _joints[(int)Bone.LeftWrist.On(side)] = (this[Bone.LeftForeArm.On(side)] + this[Bone.LeftHand.On(side)]) * .5f;
            Set(Bone.LeftThigh, w * .62f, .76f, -l + .09f);
            Set(Bone.LeftShin, w * .72f, .49f, -l + .17f);
            Set(Bone.LeftFoot, w * .64f, .27f, -l + .01f);
            Set(Bone.LeftToes, w * .62f, .05f, -l + .05f);
        }
        // Three joints a third of the tail apart, starting below the rump. Adding i to the bone
        // relies on the thumb bones having consecutive numbers.
        for (var i = 0; i < 3; i++)
            _joints[(int)Bone.LeftThumb1 + i] = P(0, .845f - _kind.TailThick, -l - .045f) + TailWay * (i * _kind.Tail * _h / 3);
    }

    /// <summary>
    /// With hooves the tail hangs nearly straight down; without, it points backwards and about 29
    /// degrees down.
    /// </summary>
    private Vector3 TailWay => Vector3.Normalize(new Vector3(0, _kind.Hooves ? -1 : -.55f, _kind.Hooves ? -.18f : -1));

    private void Trunk()
    {
        float l = _kind.Length * .5f,
            d = _kind.Depth,
            w = _kind.Width;
        // The sections must stay in order from rump to chest; the first number of each is its
        // place along Z, counted from the centre given above.
        Field trunk = new Loft(
            P(0, .74f, 0),
            Vector3.UnitZ,
            Vector3.UnitY,
            .07f * _h,
            .08f * _h,
            new((-l + .02f) * _h, w * .62f * _h, d * .52f * _h, d * .50f * _h),
            new((-l + .16f) * _h, w * .94f * _h, d * .62f * _h, d * .66f * _h),
            new(-.08f * _h, w * .98f * _h, d * .60f * _h, d * .84f * _h),
            new(.16f * _h, w * 1.0f * _h, d * .54f * _h, d * .98f * _h),
            new((l - .12f) * _h, w * .86f * _h, d * .56f * _h, d * .84f * _h),
            new((l + .01f) * _h, w * .52f * _h, d * .40f * _h, d * .44f * _h)
        );
        // The field is negative inside, so subtracting from it pushes the surface outwards, by up
        // to about Wool times the height. Dividing p by _h makes the tufts grow with the animal.
        _body.Add(_kind.Wool > 0 ? new Formula(p => trunk.At(p) - Tufts(p / _h) * _kind.Wool * _h) : trunk, 0);
        _flesh.Add(Bone.Hips, P(0, .74f, -l + .06f), P(0, .74f, -.16f), d * .8f * _h, d * .8f * _h, .1f * _h);
        _flesh.Add(Bone.Spine, P(0, .74f, .02f), P(0, .72f, l - .08f), d * .8f * _h, d * .75f * _h, .1f * _h);
    }

    /// <summary>
    /// The product of three sines lies between -1 and 1, so the result lies between 0 and 1. The
    /// inner sines bend the waves, which keeps the tufts from standing in a grid.
    /// </summary>
    private static float Tufts(Vector3 p) =>
        .5f
        + .5f
            * MathF.Sin(p.X * 31 + 2 * MathF.Sin(p.Y * 17))
            * MathF.Sin(p.Y * 33 + 2 * MathF.Sin(p.Z * 15))
            * MathF.Sin(p.Z * 29 + 2 * MathF.Sin(p.X * 19));

    private void Legs(Side side)
    {
        float leg = _kind.Leg * _h,
            s = side == Side.Right ? 1 : -1;
        Vector3 At(Bone left) => this[left.On(side)];
        // Adds one stretch to both the body and the flesh map, so that the skin follows the bone
        // it was shaped around. The softness given applies to the shape only; the flesh has a
        // fixed one.
        void Limb(Bone left, Vector3 a, Vector3 b, float from, float to, float soft)
        {
            _body.Add(new Stick(a, b, from, to), soft);
            _flesh.Add(left.On(side), a, b, from, to, .022f * _h);
        }
        // Sets the height outright instead of taking it from the joints, which lie at .25 for the
        // hand and .05 for the toes. So front and hind feet stand level.
        Vector3 frontHoof = At(Bone.LeftHand) with { Y = .035f * _h } + P(0, 0, .015f),
            hindHoof = At(Bone.LeftToes) with { Y = .035f * _h } + P(0, 0, .015f);
        float w = _kind.Width,
            d = _kind.Depth;
        // Shoulder blade and haunch carry the muscles; from knee and hock down there are only bones and sinews.
        _body.Add(
            new Ellipsoid(Vector3.Lerp(At(Bone.LeftClavicle), At(Bone.LeftUpperArm), .55f) + P(-s * .012f, 0, -.02f), P(w * .36f, .17f, d * .42f)),
            .07f * _h
        );
        Limb(Bone.LeftClavicle, At(Bone.LeftClavicle), At(Bone.LeftUpperArm), leg * 1.5f, leg * 1.8f, .08f * _h);
        Limb(Bone.LeftUpperArm, At(Bone.LeftUpperArm), At(Bone.LeftForeArm), leg * 1.95f, leg * 1.75f, .08f * _h);
        Limb(Bone.LeftForeArm, At(Bone.LeftForeArm), At(Bone.LeftWrist), leg * 1.65f, leg * 1.15f, .03f * _h);
        Limb(Bone.LeftWrist, At(Bone.LeftWrist), At(Bone.LeftHand), leg * 1.15f, leg * .95f, .02f * _h);
        Limb(Bone.LeftHand, At(Bone.LeftHand), frontHoof + P(0, .05f, -.01f), leg * .78f, leg * .72f, .012f * _h);
        _body.Add(new Ellipsoid((At(Bone.LeftThigh) + At(Bone.LeftShin)) * .5f + P(-s * .01f, .03f, -.015f), P(w * .44f, .21f, d * .56f)), .06f * _h);
        Limb(Bone.LeftThigh, At(Bone.LeftThigh), At(Bone.LeftShin), leg * 2.3f, leg * 1.8f, .05f * _h);
        Limb(Bone.LeftShin, At(Bone.LeftShin), At(Bone.LeftFoot), leg * 1.65f, leg * .92f, .03f * _h);
        Limb(Bone.LeftFoot, At(Bone.LeftFoot), At(Bone.LeftToes) + P(0, .03f, 0), leg * .85f, leg * .74f, .014f * _h);
        foreach (
            var (joint, size) in new[]
            {
                (At(Bone.LeftHand), 1.02f),
                (At(Bone.LeftFoot), 1.05f),
                (frontHoof + P(0, .045f, -.012f), .92f),
                (hindHoof + P(0, .045f, -.012f), .92f),
            }
        )
            _body.Add(new Ellipsoid(joint, new Vector3(leg * size, leg * size * 1.25f, leg * size * 1.12f)), .018f * _h);
        _flesh.Add(Bone.LeftToes.On(side), hindHoof, hindHoof + P(0, 0, .02f), leg, leg, .01f * _h);
        foreach (var (hoof, bone) in new[] { (frontHoof, Bone.LeftHand.On(side)), (hindHoof, Bone.LeftToes.On(side)) })
        {
            // A paw is blended into the body and so wears the coat; the continue then skips the
            // separate hoof panel.
            if (!_kind.Hooves)
            {
                _body.Add(new Ellipsoid(hoof + P(0, -.004f, .025f), new Vector3(leg * 1.25f, .034f * _h, leg * 1.75f)), .02f * _h);
                continue;
            }
            // A stick that widens downwards, cut flat just above the ground: the second term is
            // negative only where p.Y exceeds .002 of the height, and Common keeps what lies
            // inside both.
            var solid = new Formula(p =>
                Fillet.Common(
                    new Stick(hoof + P(0, .018f, -.006f), hoof + P(0, -.02f, .012f), leg * .84f, leg * 1.12f).At(p),
                    .002f * _h - p.Y,
                    .004f * _h
                )
            );
            // The whole hoof holds to a single bone, so it stays rigid. In front that is the hand,
            // as the front legs are given no toes.
            _panels.Add(
                new Panel("Hoof", solid, hoof - P(.1f, .05f, .1f), hoof + P(.1f, .1f, .1f), .012f * _h, 160) { Grip = _ => Grip.To((int)bone) }
            );
        }
    }

    private void HeadAndNeck()
    {
        float r = _kind.Head * _h,
            thick = _kind.NeckThick * _h;
        Vector3 root = this[AnimalModel.NeckRoot],
            middle = this[Bone.Neck],
            head = this[Bone.Head];
        _body.Add(new Stick(root + P(0, -.03f, -.03f), middle, thick * 1.5f, thick * 1.06f), .09f * _h);
        _body.Add(new Stick(middle, head, thick * 1.06f, thick * .82f), .05f * _h);
        _flesh.Add(AnimalModel.NeckRoot, root + P(0, .02f, .03f), Vector3.Lerp(root, middle, .8f), thick * 1.35f, thick * 1.1f, .09f * _h);
        _flesh.Add(Bone.Neck, Vector3.Lerp(middle, head, .2f), Vector3.Lerp(middle, head, .9f), thick, thick * .8f, .08f * _h);

        _flesh.Add(Bone.Head, Skull, Nose, r, r * .6f, .03f * _h);
        _body.Add(new Ellipsoid(Skull, new(r * .84f, r * .86f, r)), .04f * _h);
        _body.Add(new Stick(Skull + FaceWay * r * .5f + new Vector3(0, -r * .16f, 0), Nose, r * .60f, r * (_kind.Horns ? .56f : .40f)), .04f * _h);
        Vector3 jaw = Skull + FaceWay * r * .3f + new Vector3(0, -r * .48f, 0),
            chin = Nose + new Vector3(0, -r * .24f, -r * .2f);
        _body.Add(new Stick(jaw, chin, r * .42f, r * .30f), .03f * _h);
        // Lies lower than the jaw's shape, so that the underside of the mouth goes with the jaw
        // while the muzzle above stays with the head.
        _flesh.Add(
            Bone.Jaw,
            Vector3.Lerp(jaw, chin, .45f) + new Vector3(0, -r * .12f, 0),
            chin + new Vector3(0, -r * .12f, 0),
            r * .24f,
            r * .24f,
            .03f * _h
        );
        foreach (var s in new[] { -1, 1 })
        {
            Ear(s);
            // Brow and cheek, so that the eyes lie in the face instead of on it.
            _body.Add(new Ellipsoid(Skull + new Vector3(s * r * .58f, r * .42f, r * .5f), new(r * .26f, r * .16f, r * .34f)), .02f * _h);
            // Depends on the body as it is by now, so whatever shapes the face here, the brow
            // above included, has to be added earlier. The offset then sinks the eye a little
            // inwards.
            var eye = _body.Settle(Skull + new Vector3(s * r * .74f, r * .16f, r * .56f), 5) - new Vector3(s * r * .06f, 0, r * .03f);
            _panels.Add(
                new Panel("Pupil", new Ellipsoid(eye, new(r * .175f)), eye - new Vector3(r * .3f), eye + new Vector3(r * .3f), r * .05f, 220)
                {
                    Grip = _ => Grip.To((int)Bone.Head),
                    Shade = 0,
                }
            );
            // Horns are a short antler of two pieces, with no side branches. They use the same
            // panel name as antlers, which matters in Finish.
            if (_kind.Horns)
                Antler(Skull + new Vector3(s * r * .5f, r * .78f, -r * .1f), [new(s * .5f, .25f, .05f), new(s * .25f, .7f, .2f)], r * .75f, r * .16f);
            if (_kind.Antlers)
                Tines(Skull + new Vector3(s * r * .34f, r * .74f, -r * .05f), s, r);
        }
        var tip = Nose + FaceWay * r * (_kind.Horns ? .36f : .30f) + new Vector3(0, r * .08f, 0);
        _panels.Add(
            new Panel(
                "Nose",
                new Ellipsoid(tip, new Vector3(r * (_kind.Horns ? .44f : .22f), r * .22f, r * .20f)),
                tip - new Vector3(r),
                tip + new Vector3(r),
                r * .07f,
                260
            )
            {
                Grip = _ => Grip.To((int)Bone.Head),
            }
        );
    }

    /// <summary>A leaf, hollow on the side that listens.</summary>
    private void Ear(int s)
    {
        var bone = AnimalModel.LeftEar.On(s > 0 ? Side.Right : Side.Left);
        float length = _kind.Ear * _h;
        // Taking away the part of the outward and forward direction that runs along the ear leaves
        // open at right angles to way. With across they form three perpendicular unit axes, as the
        // rotation below requires.
        Vector3 root = this[bone],
            way = Vector3.Normalize(
                _kind.EarsHang ? new Vector3(s * .55f, -1, .16f) : new Vector3(s * (_kind.Horns ? 1.6f : .85f), _kind.Horns ? .05f : .9f, -.12f)
            ),
            open = Vector3.Normalize(new Vector3(s * .55f, 0, 1) - way * Vector3.Dot(new Vector3(s * .55f, 0, 1), way)),
            middle = root + way * length * .5f;
        var across = Vector3.Cross(way, open);
        var turn = Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(across.X, across.Y, across.Z, 0, way.X, way.Y, way.Z, 0, open.X, open.Y, open.Z, 0, 0, 0, 0, 1)
        );
        // Centred half a length out with a half-axis of .62, so the base reaches .12 of a length
        // behind the joint and leaves no gap at the head.
        var ear = new Sculpture().Add(new Ellipsoid(middle, new Vector3(.26f, .62f, .16f) * length, turn), 0);
        // The hollow is shifted .13 towards the open side and is .14 deep each way, so it ends at
        // -.01 behind the middle. The back of the ear lies at -.16, which leaves a wall of about
        // .15 of its length.
        ear.Carve(new Ellipsoid(middle + open * length * .13f + way * length * .04f, new Vector3(.19f, .51f, .14f) * length, turn), length * .03f);
        var room = new Vector3(length * .8f);
        _panels.Add(
            new Panel("Coat", ear, middle - room, middle + room, length * .045f, 400)
            {
                Grip = _ => Grip.To((int)bone),
                Tint = (p, n) =>
                    _kind.Coat(PlaceOf(p, n) with { Ear = Vector3.Dot(n, open) > .2f && Vector3.Dot(p - middle, open) < length * .1f ? 1 : 0 }),
                Shade = .3f,
            }
        );
    }

    private void Antler(Vector3 from, Vector3[] ways, float step, float thick)
    {
        var horn = new Sculpture();
        for (var i = 0; i < ways.Length; i++)
        {
            var to = from + Vector3.Normalize(ways[i]) * step;
            // Each piece starts as thick as the last one ended: with two ways the thickness runs
            // from 1 to .6 and then from .6 to .2.
            horn.Add(new Stick(from, to, thick * (1 - i / (float)ways.Length * .8f), thick * (1 - (i + 1f) / ways.Length * .8f)), thick * .5f);
            from = to;
        }
        // By now from is the tip, so the box that bounds the horn is centred there and must reach
        // back to the root.
        _panels.Add(
            new Panel("Horn", horn, from - new Vector3(step * 3.4f), from + new Vector3(step * 3.4f), thick * .62f, 420)
            {
                Grip = _ => Grip.To((int)Bone.Head),
                // Dark and rough below, polished at the tips.
                Tint = (p, _) => Vector3.Lerp(new(.34f, .27f, .2f), new(1.15f), Math.Clamp((p.Y - Skull.Y) / (_kind.Head * _h * 4.5f), 0, 1)),
            }
        );
    }

    private void Tines(Vector3 root, int s, float r)
    {
        Vector3[] beam = [new(s * .55f, .8f, -.35f), new(s * .65f, .8f, -.15f), new(s * .25f, 1, .25f), new(-s * .05f, 1, .35f)];
        Antler(root, beam, r * 1.25f, r * .17f);
        var at = root;
        for (var i = 0; i < 3; i++)
        {
            // Here at follows the joints of the beam, with the same step of 1.25 r that the beam
            // was built with; change both together. The first branch sits low on its piece, the
            // others near the upper end, at 1.1 of 1.25.
            Antler(at + Vector3.Normalize(beam[i]) * r * (i == 0 ? .35f : 1.1f), [new(s * .15f, .45f, 1), new(0, 1, .5f)], r * .58f, r * .12f);
            at += Vector3.Normalize(beam[i]) * r * 1.25f;
        }
    }

    private void Tail()
    {
        for (var i = 0; i < 3; i++)
        {
            Vector3 a = _joints[(int)Bone.LeftThumb1 + i],
                b = a + TailWay * _kind.Tail * _h / 3;
            // The last piece of a horned animal's tail swells to 1.9 as a tassel. Otherwise it
            // thins out: 1.15, 1.05, .95 with hooves, and 1.15, .93, .71 without.
            float thick = _kind.TailThick * _h * (_kind.Horns && i == 2 ? 1.9f : 1.15f - i * (_kind.Hooves ? .1f : .22f));
            _body.Add(new Stick(a, b, thick, thick * .9f), .02f * _h);
            _flesh.Add(Bone.LeftThumb1 + i, a, b, thick, thick, .02f * _h);
        }
    }

    private AnimalModel Finish()
    {
        var reach = _kind.Length * .5f + _kind.Neck.X + _kind.Muzzle + .35f;
        // Points below .56 of the height use a second chart with the axes swapped, so that the
        // hair runs down there. No grip is set, since the weights of this panel come from Hold.
        _panels.Insert(
            0,
            new Panel("Coat", _body, P(-.42f, -.01f, -reach), P(.42f, 1.15f + _kind.Neck.Y, reach), .0125f * _h, 7500)
            {
                Tint = (p, n) => _kind.Coat(PlaceOf(p, n)),
                Shade = .4f,
                Care = p => Vector3.Distance(p, this[Bone.Head]) < .35f * _h ? 5 : 1,
                Chart = p => p.Y < .56f * _h ? 1 : 0,
                Map = (chart, p) => (Fur(chart == 0 ? p.Y : p.Z, chart == 0 ? p.Z : p.Y), 0),
            }
        );
        // Only the first tail joint needs a new parent; the next two keep their usual one and so
        // follow it as a chain.
        var parents = new Dictionary<Bone, Bone>
        {
            [Bone.LeftClavicle] = Bone.Spine,
            [Bone.RightClavicle] = Bone.Spine,
            [Bone.LeftThumb1] = Bone.Hips,
        };
        var skeleton = new Skeleton(_joints, Straighten, b => parents.TryGetValue(b, out var own) ? own : b.Parent());
        var modeller = new Modeller(Hold, new ScratchPool(), 1, .2f, .05f);
        var parts = modeller.MakeEach(_panels);
        // Pairs each part with its panel by index, so the list must not change once the parts are
        // made. Leaving out the horn panels gives the look without antlers.
        SkinnedMesh[][] bare = [.. parts.Where((_, i) => _panels[i].Slot != "Horn")];
        // The antlered look comes first, an order that AnimalModel.Looks promises. An animal with
        // horns but no antlers has one look and keeps its horns in it.
        return new AnimalModel(_kind, skeleton, _kind.Antlers ? [modeller.Join(parts), modeller.Join(bare)] : [modeller.Join(parts)]);
    }

    /// <summary>Hair runs along the body and down the legs, in tufts that lie this way and that.</summary>
    private static Vector2 Fur(float across, float along) =>
        new Vector2(
            across + .011f * MathF.Sin(along * 61 + 3 * MathF.Sin(across * 37)) + .006f * MathF.Sin(along * 113 + across * 89),
            along + .011f * MathF.Sin(across * 67 + 3 * MathF.Sin(along * 41))
        ) / FurTile;

    /// <summary>Where on the animal a point of its skin is, for those who paint it.</summary>
    private CoatPlace PlaceOf(Vector3 p, Vector3 n)
    {
        // Along is 0 at the skull and 1 at the nose. The clamp serves only the distance test, so a
        // point behind the skull may get a value below 0 and one past the nose more than 1; -1
        // marks skin outside the face.
        Vector3 way = Nose - Skull,
            from = p - Skull;
        float along = Vector3.Dot(from, way) / way.LengthSquared();
        bool isFace = (from - way * Math.Clamp(along, 0, 1)).Length() < 1.25f * _kind.Head * _h;
        return new CoatPlace(p / _h, n) { Face = isFace ? along : -1 };
    }

    private Grip Hold(Vector3 p)
    {
        // Room for four bones at most, each with its weight.
        Span<(float Weight, int Bone)> best = stackalloc (float, int)[4];
        _flesh.Find(p, best);
        return FleshMap.Pack(best);
    }

    /// <summary>Legs are modelled bent, as the animal stands; at zero they hang straight, as limbs do for people.</summary>
    private Quaternion Straighten(Bone bone)
    {
        var side = bone >= Bone.RightClavicle ? Side.Right : Side.Left;
        // Relies on the numbering of the bones: each right limb bone comes nine after its left
        // twin.
        var left = side == Side.Right ? bone - 9 : bone;
        // The wrist lies on the line from forearm to hand, so both aim at the hand and get the
        // same angle.
        Bone? next = left switch
        {
            Bone.LeftUpperArm => Bone.LeftForeArm,
            Bone.LeftForeArm or Bone.LeftWrist => Bone.LeftHand,
            Bone.LeftThigh => Bone.LeftShin,
            Bone.LeftShin => Bone.LeftFoot,
            _ => null,
        };
        if (next is not { } end || bone > Bone.RightToes)
            return Quaternion.Identity;
        var way = this[end.On(side)] - this[bone];
        // The angle is 0 for a bone that already hangs down. The upper arm goes .16 down and .11
        // back, which gives about -34.5 degrees, and turning by that brings it upright. Sideways
        // slant is ignored, as the turn is about X alone.
        return Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(way.Z, -way.Y));
    }
}
