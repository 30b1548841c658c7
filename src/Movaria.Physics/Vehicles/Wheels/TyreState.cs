using System.Runtime.CompilerServices;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Wheels;

/// <summary>
/// A brush tyre with a springy carcass. The carcass bends by (BendX, BendY) metres before the rubber slides; the bend
/// relaxes as the wheel rolls on. At speed this is the usual slip curve, at standstill it is a spring that holds the
/// car on a hill, and nothing has to switch over between the two.
/// </summary>
internal struct TyreState
{
    private const float RelaxationLength = 0.28f;

    public float BendX,
        BendY;

    private float _peakForce; // N, longitudinal
    private float _peakSideForce;
    private float _bendLimitX,
        _bendLimitY;
    private float _relax; // 1 + dt V / relaxation length
    private float _dampX,
        _dampY; // N s/m, only near standstill
    private float _dt;
    private float _sideUse,
        _sideSpeed,
        _rolling;

    public readonly float PeakForce => _peakForce;

    public void Prepare(
        TyreSpec spec,
        float load,
        float staticLoad,
        float grip,
        float slideFactor,
        float forwardSpeed,
        float sideSpeed,
        float rimSpeed,
        float dt
    )
    {
        float overload = Math.Clamp(load / staticLoad - 1, -1, 3);
        float friction = spec.Grip * grip * MathF.Max(0.3f, 1 - spec.LoadSensitivity * overload) * slideFactor;
        _peakForce = friction * load;
        _peakSideForce = _peakForce * spec.LateralGrip;
        _bendLimitX = RelaxationLength * spec.PeakSlipRatio;
        _bendLimitY = RelaxationLength * MathF.Tan(float.DegreesToRadians(spec.PeakSlipAngle));
        float rolling = MathF.Max(MathF.Abs(forwardSpeed), MathF.Abs(rimSpeed));
        _relax = 1 + dt * rolling / RelaxationLength;
        _rolling = MathF.Max(rolling, 1);
        _dt = dt;
        _sideSpeed = sideSpeed;

        // Rubber damps the carcass spring; the faster the wheel rolls, the less of it matters.
        float fade = 1 / (1 + 2 * rolling);
        float mass = staticLoad / 9.81f;
        _dampX = MathF.Sqrt(1.5f * _peakForce / _bendLimitX * mass) * 0.8f * fade;
        _dampY = MathF.Sqrt(1.5f * _peakSideForce / _bendLimitY * mass) * 0.8f * fade;

        float bendY = (BendY + dt * sideSpeed) / _relax;
        _sideUse = bendY / _bendLimitY;
    }

    /// <summary>
    /// How hard the ground pushes the rim for each m/s that the tread lags behind the ground: the ground's push is
    /// <paramref name="offset"/> + <paramref name="rate"/> * (ground speed - rim speed).
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly void Linearise(float slipSpeed, out float offset, out float rate)
    {
        float use = (BendX + _dt * slipSpeed) / _relax / _bendLimitX;
        float total = MathF.Sqrt(use * use + _sideUse * _sideUse);
        float stiffness = _peakForce / _bendLimitX * (total < 1 ? 1.5f - 0.5f * total * total : 1 / total);
        offset = stiffness * BendX / _relax;
        rate = stiffness * _dt / _relax + _dampX;
    }

    /// <summary>Settles the bend for this slice and returns the forces on the car, along the wheel and to its right.</summary>
    public void Settle(float slipSpeed, out float forwardForce, out float sideForce, out float use)
    {
        float x = (BendX + _dt * slipSpeed) / _relax / _bendLimitX;
        float y = _sideUse;
        use = MathF.Sqrt(x * x + y * y);
        float strength = use < 1 ? 1.5f - 0.5f * use * use : 1 / use;
        forwardForce = -_peakForce * strength * x;
        sideForce = -_peakSideForce * strength * y;

        // Sliding rubber does not bend the carcass any further; from there on the slip itself tells how hard it slides.
        float held = use > 1 ? 1 / use : 1;
        BendX = x * held * _bendLimitX;
        BendY = y * held * _bendLimitY;
        if (use > 1)
        {
            float scale = RelaxationLength / _rolling;
            float slipX = slipSpeed * scale / _bendLimitX,
                slipY = _sideSpeed * scale / _bendLimitY;
            use = MathF.Max(use, MathF.Sqrt(slipX * slipX + slipY * slipY));
        }

        forwardForce = Math.Clamp(forwardForce - _dampX * slipSpeed, -_peakForce, _peakForce);
        sideForce = Math.Clamp(sideForce - _dampY * _sideSpeed, -_peakSideForce, _peakSideForce);
    }
}
