using System.Runtime.CompilerServices;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;

namespace Movaria.Cars.Body;

/// <summary>
/// The painted skin as one smooth implicit surface: negative inside, positive outside.
/// It is the side view, the plan view and the section of the car, blended into each other; so any design
/// closes without holes, and every point has an exact normal.
/// </summary>
public sealed class BodySurface
{
    /// <summary>The bumper stands out below the boot lid: an edge that catches the light across the whole car.</summary>
    public const float BumperStep = 0.042f;

    private readonly CarDesign _car;
    private readonly Spline _deck;
    private readonly Spline _plan;
    private readonly Spline _roof;
    private readonly Vector2 _screenFoot,
        _screenNormal,
        _backFoot,
        _backNormal;
    private readonly float _half,
        _tumble;

    public BodySurface(CarDesign car)
    {
        _car = car;
        var (size, side, body) = (car.Size, car.Side, car.Body);
        _half = size.Width / 2f;
        _tumble = MathF.Tan(body.Tumblehome * MathF.PI / 180f);
        float front = size.FrontAxle,
            rear = size.RearAxle;
        float cowl = front - side.CowlBehindAxle,
            foot = rear - side.ScreenFootBehindAxle;
        _deck = side.Cabin
            ? new Spline(
                new(size.NoseZ - 0.04f, side.Nose),
                new((size.NoseZ + cowl) / 2f, side.Bonnet),
                new(cowl, side.Cowl - 0.01f),
                new(cowl - 0.45f, float.Lerp(side.BeltFront, side.BeltRear, 0.2f) + body.BonnetCrown),
                new(rear + 0.25f, side.BeltRear + body.BonnetCrown),
                new(MathF.Max(foot, size.TailZ + 0.16f), side.Deck),
                new(size.TailZ + 0.02f, side.Tail)
            )
            : new Spline(new(size.NoseZ, size.Height - side.RoofFrontDrop), new(0f, size.Height), new(size.TailZ, size.Height - side.RoofRearDrop));
        _plan = new Spline(
            new(size.NoseZ, _half - body.FrontTaper),
            new(front, _half - 0.008f),
            new(0f, _half - body.Waist),
            new(rear, _half),
            new(size.TailZ, _half - body.RearTaper)
        );

        float roofFront = front - side.RoofFrontBehindAxle,
            roofRear = rear + side.RoofRearAheadAxle;
        _roof = new Spline(
            new(roofFront, size.Height - side.RoofFrontDrop),
            new(front - side.RoofPeakBehindAxle, size.Height),
            new(roofRear, size.Height - side.RoofRearDrop)
        );
        _screenFoot = new(cowl, side.Cowl);
        _screenNormal = Outward(_screenFoot, new(roofFront, size.Height - side.RoofFrontDrop), 1f);
        _backFoot = new(foot, side.Deck);
        _backNormal = Outward(_backFoot, new(roofRear, size.Height - side.RoofRearDrop), -1f);
    }

    public float Deck(float z) => _deck.At(z);

    /// <summary>Height of the lower edge of the side windows.</summary>
    public float Belt(float z)
    {
        float t = (_car.Size.FrontAxle - 0.6f - z) / (_car.Size.Wheelbase - 0.6f);
        return float.Lerp(_car.Side.BeltFront, _car.Side.BeltRear, t) + _car.Side.BeltArc * Blend.Hill(t, 0.55f, 0.9f);
    }

    /// <summary>Where the bonnet meets the windscreen, seen from above.</summary>
    public float CowlLine(float x) => _screenFoot.X - 0.2f * x * x;

    public Vector3 SideAt(float y, float z) => Leave(new Vector3(0.1f, y, z), Vector3.UnitX);

    public Vector3 FrontAt(float x, float y) => Leave(new Vector3(x, y, _car.Size.NoseZ - 0.7f), Vector3.UnitZ);

    public Vector3 RearAt(float x, float y) => Leave(new Vector3(x, y, _car.Size.TailZ + 0.7f), -Vector3.UnitZ);

    /// <summary>Straight above a place in the car's plan.</summary>
    public Vector3 TopAt(float x, float z) => Leave(new Vector3(MathF.Abs(x), _car.Size.Clearance + 0.25f, z), Vector3.UnitY) with { X = x };

    /// <summary>Brings a point of the cabin that would show from outside back under the skin. An open car hides nothing.</summary>
    public Vector3 KeptInside(Vector3 p)
    {
        for (int i = 0; i < 8 && !_car.Side.Open && Evaluate(p) is > 0f and var outside; i++)
            p -= Normal(p) * (outside + 0.002f);
        return p;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Crease(float z)
    {
        float t = (_car.Size.FrontAxle - z) / _car.Size.Wheelbase;
        return float.Lerp(_car.Body.CreaseFront, _car.Body.CreaseRear, t);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Evaluate(Vector3 p)
    {
        float x = MathF.Abs(p.X);
        float lower = Lower(x, p.Y, p.Z);
        if (!_car.Side.Cabin || _car.Side.Open)
            return lower;

        float cabin = Cabin(x, p.Y, p.Z);
        float rear = Blend.Step(0.2f, 1.4f, _car.Size.FrontAxle - 0.9f - p.Z);
        return Blend.Min(lower, cabin, float.Lerp(0.05f, _car.Body.PillarBlend, rear));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Normal(Vector3 p)
    {
        // Four samples at the corners of a tetrahedron give the gradient.
        const float H = 1.2e-3f;
        float a = Evaluate(p + new Vector3(H, -H, -H)),
            b = Evaluate(p + new Vector3(-H, -H, H));
        float c = Evaluate(p + new Vector3(-H, H, -H)),
            d = Evaluate(p + new Vector3(H, H, H));
        var normal = Vector3.Normalize(new Vector3(a - b - c + d, -a - b + c + d, -a + b - c + d));
        return MathF.Abs(p.X) < 1e-5f ? Vector3.Normalize(normal with { X = 0f }) : normal;
    }

    /// <summary>Moves a point that is close to the skin onto it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Project(Vector3 p)
    {
        const float H = 1.5e-3f;
        float f = Evaluate(p);
        var g =
            new Vector3(Evaluate(p + new Vector3(H, 0, 0)) - f, Evaluate(p + new Vector3(0, H, 0)) - f, Evaluate(p + new Vector3(0, 0, H)) - f) / H;
        // Where two forms blend the gradient can almost vanish; a bounded step keeps such points from flying off.
        float step = Math.Clamp(f / MathF.Max(g.LengthSquared(), 0.04f), -0.01f, 0.01f);
        return p - g * step;
    }

    /// <summary>Where a ray from inside the body leaves it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Leave(Vector3 origin, Vector3 direction)
    {
        float a = 0f,
            b = 0.6f;
        float fa = Evaluate(origin),
            fb = Evaluate(origin + direction * b);
        while (fb < 0f && b < 20f)
        {
            (a, fa) = (b, fb);
            b += 0.4f;
            fb = Evaluate(origin + direction * b);
        }

        // Far above an open cockpit all is equally far outside.
        for (int i = 0; i < 24 && fa != fb; i++)
        {
            float t = (a * fb - b * fa) / (fb - fa);
            float f = Evaluate(origin + direction * t);
            if (MathF.Abs(f) < 4e-6f)
                return origin + direction * t;

            if (f * fb < 0f)
            {
                (a, fa) = (b, fb);
            }
            else
            {
                fa *= 0.5f;
            }

            (b, fb) = (t, f);
        }

        return origin + direction * b;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Lower(float x, float y, float z)
    {
        var (size, side, body) = (_car.Size, _car.Side, _car.Body);
        float xn = x / _half;
        float crest = body.FrontCrest * Blend.Hill(z, size.FrontAxle, 0.75f) + body.RearCrest * Blend.Hill(z, size.RearAxle - 0.1f, 0.95f);
        float top = y - _deck.At(z) + body.BonnetCrown * xn * xn - crest * Blend.Hill(xn, 0.8f, 0.42f);
        if (body.BonnetDome != 0f)
        {
            top -=
                body.BonnetDome
                * Blend.Step(0.42f, 0.26f, x)
                * Blend.Step(0.05f, 0.7f, size.NoseZ - z)
                * Blend.Step(-1.3f, -0.6f, z - size.FrontAxle);
        }

        float flank = x - HalfWidth(y, z);

        float chin = size.Clearance + 0.26f;
        float front =
            z
            - size.NoseZ
            + body.FrontBow * xn * xn
            + body.FrontRake * Blend.Ramp(y - chin - 0.1f, 0.12f)
            + 0.35f * Blend.Ramp(chin - y, 0.12f)
            + body.NoseHollow * Blend.Hill(y, (side.Nose + chin) / 2f, 0.2f) * Blend.Step(0.95f, 0.6f, xn);

        float bumper = size.Clearance + 0.36f;
        float rear =
            size.TailZ
            - z
            + body.RearBow * xn * xn
            + (side.Cabin ? BumperStep * Blend.Step(0.008f, 0.03f, y - PanelLines.RearLine(_car)) : 0f)
            + body.RearRake * Blend.Ramp(y - bumper, 0.08f)
            + 0.4f * Blend.Ramp(bumper - 0.05f - y, 0.1f)
            + body.TailHollow * Blend.Hill(y, side.Tail - 0.17f, 0.15f);

        // A tailgate's glass stands on the rear corners, so there they fill out on their way up.
        float rearCorner = _car.Rear.Tailgate ? body.RearCorner * float.Lerp(1f, 0.45f, Blend.Step(-0.6f, 0.1f, top)) : body.RearCorner;
        float walls = Blend.Max(Blend.Max(flank, front * 0.96f, body.FrontCorner), rear * 0.97f, rearCorner);
        float edge = float.Lerp(
            body.ShoulderRadius,
            front > rear ? body.NoseRadius : body.TailRadius,
            Blend.Step(-0.35f, 0.25f, MathF.Max(front, rear) - flank)
        );
        return Blend.Max(top, walls, edge);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Cabin(float x, float y, float z)
    {
        float f = Blend.Max(CabinSide(x, y, z), Roof(x, y, z), _car.Body.CantRadius);
        f = Blend.Max(f, Windscreen(x, y, z), 0.085f);
        // A tailgate's glass runs into the panel below it; further down the cabin has to stay inside, or it ends in a fold.
        float retreat = _car.Rear.Tailgate ? 0.9f * Blend.Ramp(_car.Side.Deck - 0.03f - y, 0.07f) : 0f;
        f = Blend.Max(f, BackScreen(x, y, z) + retreat, 0.1f);
        // The cabin ends inside the lower body, or its slopes would come out again at the nose.
        f = MathF.Max(f, _car.Side.Cowl - 0.17f - y);
        return _car.Rear.Tailgate ? f : MathF.Max(f, _car.Size.TailZ + 0.15f + _car.Body.RearBow * x * x / (_half * _half) - z);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float CabinSide(float x, float y, float z)
    {
        float rise = Blend.Ramp(y - Belt(z) + 0.01f, 0.02f);
        float plan = _plan.At(z) - 0.03f * Blend.Hill(z, _car.Size.FrontAxle - 0.3f, 1.1f);
        float half = plan - _car.Body.Shelf - _tumble * rise - _car.Body.SideBow * rise * rise;
        // Below the window line the cabin draws in, so that only the shoulder shows.
        half -= 0.6f * Blend.Ramp(Belt(z) - 0.004f - y, 0.02f);
        return (x - half) * 0.93f;
    }

    public float Roof(float x, float y, float z) => y - _roof.At(z) + _car.Body.RoofCrown * (x * x) / (0.36f);

    public float Windscreen(float x, float y, float z) => Vector2.Dot(new Vector2(z, y) - _screenFoot, _screenNormal) + 0.13f * x * x;

    public float BackScreen(float x, float y, float z) => Vector2.Dot(new Vector2(z, y) - _backFoot, _backNormal) + 0.12f * x * x;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float HalfWidth(float y, float z)
    {
        var (size, body) = (_car.Size, _car.Body);
        float crease = Crease(z);
        float width = _plan.At(z);
        width -= body.CreaseLean * Blend.Ramp(y - crease, body.CreaseSharpness);
        width -= body.SillTuck * Blend.Ramp(size.Clearance + 0.13f - y, 0.06f);
        width -= body.Barrel * (crease - y) * (crease - y);
        float doors = Blend.Hill(z, -0.05f, size.Wheelbase * 0.46f);
        width -= body.Scoop * doors * Blend.Hill(y, size.Clearance + 0.24f, 0.2f);
        width += body.Haunch * Blend.Hill(z, size.RearAxle + 0.05f, 1.05f) * Blend.Hill(y, crease - 0.08f, 0.5f);
        // Flares die out below the crease, which has to run past the wheels undisturbed.
        float under = Blend.Falloff(y - crease + 0.17f, 0.21f);
        return width + body.Flare * under * (Arch(y, z, size.FrontAxle) + Arch(y, z, size.RearAxle));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float Arch(float y, float z, float axle)
    {
        float radius = _car.Size.WheelRadius + _car.Body.ArchGap;
        float d = WheelArch.Reach(z - axle, y - _car.Size.WheelRadius, _car.Body.ArchSquare) - radius;
        return Blend.Falloff(MathF.Max(d, 0f), 0.26f);
    }

    private static Vector2 Outward(Vector2 foot, Vector2 head, float direction)
    {
        var along = Vector2.Normalize(head - foot);
        return new Vector2(along.Y, -along.X) * direction is var n && n.Y > 0 ? n : -n;
    }
}
