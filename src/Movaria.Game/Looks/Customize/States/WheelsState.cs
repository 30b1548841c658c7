using Movaria.Game.Looks.Parts;
using Movaria.Game.Saving;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Rims and tyres: parts that share a size. For the tyres the front wheels turn, to show their tread.</summary>
public sealed class WheelsState(TuningStateContext context, string anchorId, WheelTurner wheels) : VisualItemState(context, anchorId)
{
    private const float TARGET_STEERING = 0.75f;

    private bool _isResized;

    public override void OnStateEnter()
    {
        base.OnStateEnter();
        View.RimsSizeController.Shape = RimShape.Of(Vehicle.MappedAnchors[AnchorNames.RIM_ANCHOR].GetInstalledPart());
        View.RimsSizeController.Changed += OnResized;
        View.RimsSizeController.Show();
        if (AnchorId == AnchorNames.TIRE_ANCHOR)
            wheels.Turn(Vehicle.Looks, TARGET_STEERING);
    }

    public override void OnStateExit()
    {
        base.OnStateExit();
        View.RimsSizeController.Changed -= OnResized;
        View.RimsSizeController.Hide();
        if (!Vehicle.IsAlive)
            return;

        wheels.Turn(Vehicle.Looks, 0);
        SaveIfChanged();
    }

    public override void DropChanges() => _isResized = false;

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

    private void OnResized()
    {
        _isResized = true;
        Vehicle.SetRimShape(View.RimsSizeController.Shape);
        if (ShowsSavedPart)
            Offer(Mounted.Id, isOwned: true);
    }

    private void SaveIfChanged()
    {
        if (!_isResized)
            return;

        Vehicle.SetRimShape(View.RimsSizeController.Shape);
        if (Vehicle.SaveCurrentTuningAsDefault(ignoreOwnedCarParts: false))
            PersistentDataManager.Instance.SaveData();
    }
}
