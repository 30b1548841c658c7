using Movaria.Rendering;
using Movaria.Rendering.Lighting;

namespace Movaria.Game.Driving;

/// <summary>Lamps that light up together.</summary>
[Flags]
public enum LampGroups
{
    None = 0,
    Day = 1,
    Brake = 2,
    LowBeam = 4,
    HighBeam = 8,
    Reverse = 16,
    Tail = 32,
    LeftBlinker = 64,
    RightBlinker = 128,
}

/// <summary>Makes the car's lamps glow and light the road as <see cref="VehicleLights"/> has them.</summary>
public sealed class CarLamps : Component
{
    private const float PlateLight = 0.08f,
        BeamHalo = 0.6f;

    internal static readonly Vector3 Amber = new(3.6f, 0.8f, 0.01f),
        Red = new(1, 0.012f, 0.014f);

    private static readonly Vector3 White = new(1, 0.96f, 0.9f);

    private static readonly Side Left = new(BlinkerState.Left),
        Right = new(BlinkerState.Right);

    [Inject]
    private Renderer _renderer;
    private CarLooks _looks = null!;
    private VehicleLights _lights = null!;
    private LocalLight _tailGlow = null!,
        _reverseGlow = null!;
    private readonly List<(LocalLight Light, BlinkerState Side)> _blinkerGlows = [];
    private bool _hasReversingLamps;

    public LocalLight LowBeam { get; private set; } = null!;

    public LocalLight HighBeam { get; private set; } = null!;

    /// <summary>Whether tail lamps and indicators also throw their light on the road.</summary>
    public bool HasDecorativeLights { get; set; } = true;

    /// <summary>Daytime lights and screens, which burn while the engine runs.</summary>
    public bool IsPowered { get; set; }

    /// <summary>Colour and strength of the daytime lights.</summary>
    public Vector3 DayLight { get; set; } = new(3.4f, 3.7f, 4.1f);

    /// <summary>What is lit, whatever the car does; for a car that is being photographed, or has left the picture. Indicators don't blink then.</summary>
    public LampGroups? Switched { get; set; }

    private LampGroups LitByDriving
    {
        get
        {
            var lit = LampGroups.None;
            Add(LampGroups.Day, IsPowered || _lights.IsLowBeamOn);
            Add(LampGroups.Brake, _lights.IsBraking);
            Add(LampGroups.Tail, _lights.IsLowBeamOn);
            // The high beam takes the place of the low one; flashed, it joins it.
            Add(LampGroups.LowBeam, _lights.IsLowBeamOn && (_lights.IsFlashing || !_lights.IsHighBeamOn));
            Add(LampGroups.HighBeam, _lights.IsHighBeamOn);
            Add(LampGroups.Reverse, _lights.IsReversing);
            Add(LampGroups.LeftBlinker, _lights.IsLeftBlinkerLit);
            Add(LampGroups.RightBlinker, _lights.IsRightBlinkerLit);
            return lit;

            void Add(LampGroups group, bool isOn) => lit |= isOn ? group : LampGroups.None;
        }
    }

    protected override void OnCreated()
    {
        _looks = Object.GetRequired<CarLooks>();
        _lights = Object.GetRequired<IDrivenCar>().Lights;
        _hasReversingLamps = _looks.Shown.Has("ReverseLight");
        var size = _looks.Design.Size;
        Vector3 head = _looks.Anchors["light.head.right"] with { Z = size.NoseZ + 0.05f },
            tail = _looks.Anchors["light.tail.right"] with { Z = size.TailZ - 0.25f };
        var nose = head with { X = 0 };
        // At the lamps, which may lie far behind the nose: started from there, the halos would hang in the air beside the car.
        var lens = nose with { Z = _looks.Anchors["light.head.right"].Z + 0.05f };
        LowBeam = Add("LowBeam", lens, new(0, 3, 0), White * 4.2f, range: 60, cone: 84);
        HighBeam = Add("HighBeam", nose, Vector3.Zero, White * 6, range: 170, cone: 76);
        (LowBeam.BeamTop, HighBeam.BeamTop) = (1, 11);
        LowBeam.PairGap = 2 * head.X;
        _tailGlow = Add("TailGlow", tail with { X = 0 }, new(25, 180, 0), Red, range: 6, cone: 140);
        _reverseGlow = Add("ReverseGlow", tail with { X = 0 }, new(15, 180, 0), White * 9, range: 12, cone: 120);
        foreach (var (side, sign) in (ReadOnlySpan<(BlinkerState, int)>)[(BlinkerState.Left, -1), (BlinkerState.Right, 1)])
        {
            _blinkerGlows.Add(
                (Add($"BlinkerFront{side}", head with { X = head.X * sign }, new(25, 40 * sign, 0), Amber * 0.35f, range: 5, cone: 130), side)
            );
            _blinkerGlows.Add(
                (Add($"BlinkerRear{side}", tail with { X = tail.X * sign }, new(25, 140 * sign, 0), Amber * 0.35f, range: 5, cone: 130), side)
            );
        }
    }

    protected override void OnLateFrame()
    {
        var lit = Switched ?? LitByDriving;
        bool low = IsLit(LampGroups.LowBeam),
            high = IsLit(LampGroups.HighBeam),
            brakes = IsLit(LampGroups.Brake),
            reverses = IsLit(LampGroups.Reverse);
        var day = IsLit(LampGroups.Day) ? DayLight : Vector3.Zero;
        // On the road the whole lamp flares up, to be seen. Switched one by one, each keeps to its own part.
        var tail =
            Red
            * (
                brakes && Switched is null ? 4.5f
                : IsLit(LampGroups.Tail) ? 1.8f
                : IsPowered && Switched is null ? 0.35f
                : 0
            );
        var brake = brakes ? Red * (Switched is null ? 1.5f : 5) : Vector3.Zero;
        // Round lamps have no reversing light of their own: their middle turns white.
        var middle = reverses && !_hasReversingLamps ? White * 2.5f : brake;
        Glow(
            "HeadLight",
            White
                * (
                    high ? 16
                    : low ? 7
                    : 0
                )
        );
        Glow("Plate", IsPowered ? new Vector3(PlateLight) : Vector3.Zero);
        Glow("DayLight", day);
        Glow("TailLight", tail);
        Glow("BrakeLight", brake);
        Glow("ReverseLight", reverses ? White * 5 : Vector3.Zero);
        Show(Left, IsLit(LampGroups.LeftBlinker), day, tail, middle);
        Show(Right, IsLit(LampGroups.RightBlinker), day, tail, middle);

        LowBeam.On = low;
        // It hangs before the lamps, which is seen from close by.
        LowBeam.Halo = Switched is null ? BeamHalo : 0;
        HighBeam.On = high;
        _tailGlow.On = HasDecorativeLights && (brakes || IsLit(LampGroups.Tail));
        _tailGlow.Colour = Red * (brakes ? 4 : 1.5f);
        _reverseGlow.On = reverses;
        foreach (var (light, side) in _blinkerGlows)
            light.On = HasDecorativeLights && IsLit(side == BlinkerState.Left ? LampGroups.LeftBlinker : LampGroups.RightBlinker);

        // Enum.HasFlag would leave garbage in each frame.
        bool IsLit(LampGroups group) => (lit & group) != 0;
    }

    /// <summary>The light guides of a side that blinks turn amber: an indicator alone is too small to be seen from behind the car.</summary>
    private void Show(Side side, bool isLit, Vector3 day, Vector3 tail, Vector3 brake)
    {
        bool blinks = Switched is null ? _lights.Blinks(side.Blinker) : isLit;
        var amber = isLit ? Amber : Vector3.Zero;
        Glow(side.Indicator, amber);
        Glow(side.DayLight, blinks ? amber : day);
        Glow(side.TailLight, isLit ? Amber : tail);
        Glow(side.BrakeLight, isLit ? Amber * 0.3f : brake);
    }

    private void Glow(string slot, Vector3 emission) => _looks.Shown.Glow(slot, emission * (1 - _renderer.Environment.LampDimming));

    private LocalLight Add(string name, Vector3 place, Vector3 angles, Vector3 colour, float range, float cone)
    {
        var light = new LocalLight
        {
            Colour = colour,
            Range = range,
            ConeAngle = cone,
            On = false,
        };
        _looks.BodyShell.AddChild(name, at: Pose.At(place, angles)).Add(new Lamp { Light = light });
        return light;
    }

    /// <summary>The names of one side's materials.</summary>
    private sealed record Side(BlinkerState Blinker)
    {
        public string Indicator { get; } = "Indicator" + Blinker;
        public string DayLight { get; } = "DayLight" + Blinker;
        public string TailLight { get; } = "TailLight" + Blinker;
        public string BrakeLight { get; } = "BrakeLight" + Blinker;
    }
}
