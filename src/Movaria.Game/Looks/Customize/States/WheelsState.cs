using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Rims and tyres: parts that share a size, which costs nothing. For the tyres the front wheels turn, to show their tread.</summary>
public sealed class WheelsState(TuningStateContext context, string anchorId, WheelTurner wheels) : VisualItemState(context, anchorId)
{
    private const float TARGET_STEERING = 0.75f;

    private float _savedShape;

    protected override bool IsAsSaved => base.IsAsSaved && View.RimsSizeController.Shape == _savedShape;

    public override void OnStateEnter()
    {
        base.OnStateEnter();
        // The car wears its saved look.
        View.RimsSizeController.Shape = _savedShape = RimShape.Of(Vehicle.MappedAnchors[AnchorNames.RIM_ANCHOR].GetInstalledPart());
        View.RimsSizeController.Changed += OnPartChanged;
        View.RimsSizeController.Show();
        if (AnchorId == AnchorNames.TIRE_ANCHOR)
            wheels.Turn(Vehicle.Looks, TARGET_STEERING);
    }

    public override void OnStateExit()
    {
        base.OnStateExit();
        View.RimsSizeController.Changed -= OnPartChanged;
        View.RimsSizeController.Hide();
        if (Vehicle.IsAlive)
            wheels.Turn(Vehicle.Looks, 0);
    }

    /// <summary>The stock wheels come back, but only to be tried on.</summary>
    protected override void OnCarPartGroupDeselected(string partId)
    {
        Vehicle.UninstallPart(partId);
        OnPartChanged();
    }

    protected override void OnPartChanged()
    {
        Vehicle.SetRimShape(View.RimsSizeController.Shape);
        // New rims come unpainted, but these are the old ones again.
        if (ShowsSavedPart)
            Context.TuningController.RevertToSavedPaint();
        base.OnPartChanged();
    }

    protected override void OnKept(string itemId) => _savedShape = View.RimsSizeController.Shape;
}
