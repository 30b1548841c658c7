using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Materials;

namespace Movaria.Game.Towing;

/// <summary>What is seen of a trailer. Its stand swings up when a car takes the weight.</summary>
internal sealed class TrailerLooks(PackedPiece[] pieces, PaintChoice paint) : Placed
{
    private const float StandFolded = 88,
        FoldPerSecond = 180;

    [Inject]
    private Renderer _renderer;
    private TrailerController _trailer = null!;
    private float _fold;

    public ShownCar Shown { get; private set; } = null!;

    protected override void OnCreated()
    {
        _trailer = Object.GetRequired<TrailerController>();
        Shown = Own(new ShownCar(_renderer, pieces) { Visible = false });
        Shown.Change("BodyPaint", material => CarMaterials.Painted(material, Colour.Hex(paint.Hex), paint.Finish));
        Shown.Change("PaintSecond", material => CarMaterials.Painted(material, Colour.Hex(paint.Second), "solid"));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Shown.Visible = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Shown.Visible = false;
    }

    protected override void OnLateFrame()
    {
        float wanted = _trailer.Car is null ? 0 : StandFolded;
        if (_fold == wanted && _trailer.Car is null)
            return;

        _fold += Math.Clamp(wanted - _fold, -FoldPerSecond * Time.Delta, FoldPerSecond * Time.Delta);
        Shown.Open(Slot.Stand, _fold);
        OnMoved();
    }

    protected override void OnMoved()
    {
        var wheels = _trailer.Simulation.Wheels;
        for (int i = 0; i < Shown.Wheels.Length; i++)
        {
            // All axles behind the first turn as the last one does.
            var wheel = i < 2 ? wheels[i] : wheels[wheels.Count - 4 + i];
            Shown.Wheels[i] = wheel.InterpolatedStance(Time.StepFraction);
        }

        Shown.Place = Transform.Matrix;
    }
}
