/*
 * Builds the driving controls of one screen layout and turns its steering control into a single
 * value. The constructor picks the controls by type and leaves the others null, so the remaining
 * methods skip whatever a layout lacks. StepSteering moves the steering on with time, while Show
 * takes an input state and displays it on the same controls. Pedal values are not returned here;
 * callers read them from the pedals themselves.
 */
namespace Movaria.Game.Driving.Controls;

/// <summary>The numbers are those of the settings' <c>ControlsType</c>.</summary>
public enum ControlSchemeType
{
    /// <summary>
    /// Numbered by position, from 0 here to 3 for ManualGearbox, so inserting or reordering entries
    /// breaks the match with the settings.
    /// </summary>
    Arrows,
    SteeringWheel,
    Tilt,
    ManualGearbox,
}

/// <summary>One layout of the controls on the screen. A desktop can't be tilted: that layout steers by keys or stick.</summary>
public sealed class ControlScheme : Element
{
    /// <summary>
    /// Result of the last arrow step, from which the next one ramps on; unused in layouts with a
    /// wheel.
    /// </summary>
    private float _arrowSteering;

    public ControlScheme(ControlSchemeType type)
    {
        ControlSchemeType = type;
        if (type == ControlSchemeType.Arrows)
        {
            LeftArrow = new SteeringArrow(Symbol.ChevronLeft).Named("LeftArrow");
            RightArrow = new SteeringArrow(Symbol.ChevronRight).Named("RightArrow");
            Add(new Row(14) { LeftArrow, RightArrow }.Pin(Anchor.BottomLeft, left: 36, bottom: 28));
        }

        if (type is ControlSchemeType.SteeringWheel or ControlSchemeType.ManualGearbox)
            Add(SteeringWheel = new SteeringWheel().Named("SteeringWheel").Pin(Anchor.BottomLeft, left: 32, bottom: 24));
        if (type == ControlSchemeType.ManualGearbox)
            Clutch = new Pedal("ACTION_CLUTCH", Palette.Route).Named("ClutchPedal").Size(68, 112);
        // Both main pedals exist by now, as property initializers run before the constructor body;
        // Clutch is null except with the manual gearbox.
        Add(
            new Row(10) { Clutch, Brake, Acceleration }
                .Packs(Align.End)
                .Pin(Anchor.BottomRight, right: 32, bottom: 28)
        );
    }

    public ControlSchemeType ControlSchemeType { get; }

    public SteeringArrow? LeftArrow { get; }

    public SteeringArrow? RightArrow { get; }

    public SteeringWheel? SteeringWheel { get; }

    public Pedal Acceleration { get; } = new Pedal("PEDAL_ACCELERATOR", Palette.Go).Named("AccelerationPedal").Size(66, 164);

    public Pedal Brake { get; } = new Pedal("ACTION_BRAKE", Palette.Brake).Named("BrakePedal").Size(76, 112);

    public Pedal? Clutch { get; }

    public void Reset()
    {
        foreach (var control in (HeldControl?[])[LeftArrow, RightArrow, SteeringWheel, Acceleration, Brake, Clutch])
            control?.Release();
        // Releasing the arrows leaves the ramped value standing, so it is cleared separately.
        _arrowSteering = 0;
    }

    internal void ShowSteering(bool isShown)
    {
        foreach (var control in (HeldControl?[])[SteeringWheel, LeftArrow, RightArrow])
            control?.Visible = isShown;
    }

    internal void Apply(bool pedalsAreSliders, float wheelSensitivity)
    {
        Acceleration.IsSlider = Brake.IsSlider = pedalsAreSliders;
        Clutch?.IsSlider = pedalsAreSliders;
        SteeringWheel?.UpdateSensitivity(wheelSensitivity);
    }

    /// <returns>The steering of this layout, -1 to 1, after one more step.</returns>
    internal float StepSteering(float seconds, float gain)
    {
        // Tilt has neither wheel nor arrows, so both comparisons give false and the ramp runs as
        // if nothing were held.
        if (SteeringWheel is null)
            return _arrowSteering = InputRamps.ArrowSteering(_arrowSteering, LeftArrow?.IsHeld == true, RightArrow?.IsHeld == true, seconds, gain);
        SteeringWheel.Step(seconds);
        return SteeringWheel.Value;
    }

    internal void Show(in ShownInput input)
    {
        SteeringWheel?.Show(input.Steering);
        // Steering of -0.3 lights the left arrow; -0.05 lights neither.
        LeftArrow?.Show(input.Steering < -0.1f);
        RightArrow?.Show(input.Steering > 0.1f);
        Acceleration.Show(input.Accelerator);
        Brake.Show(input.Brake);
        Clutch?.Show(input.Clutch);
    }
}
