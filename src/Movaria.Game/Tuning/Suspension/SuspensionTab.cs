/*
 * Ties a tuner to the time the tab is open: Show makes it and the panel for the current car,
 * Follow keeps the marker in place, and Leave puts back what wasn't saved and lets go of both.
 */
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Looks.Customize.States;

namespace Movaria.Game.Tuning.Suspension;

/// <summary>How the car sits and holds the road. What isn't saved goes with the tab.</summary>
internal sealed class SuspensionTab : CustomizeTab
{
    private SuspensionLiveTuner? _tuner;
    private SuspensionPanel? _panel;

    public override TabPlace Place => TabPlace.Suspension;

    public override string Name => "SuspensionTab";

    public override string TextKey => "CUSTOMIZE_SUSPENSION";

    public override CarFraming Framing => new(new(0.38f, 0.47f), new(0.58f, 0.5f));

    public override Element Show(TuningStateContext context)
    {
        _tuner = new SuspensionLiveTuner(context.Vehicle.Object.GetRequired<CarSuspension>());
        return _panel = new SuspensionPanel(_tuner);
    }

    public override void Follow() => _panel?.Marker.Follow();

    public override void Leave()
    {
        _panel = null;
        // Checked before the revert, which clears HasUnsavedChanges; the other way round the note
        // would be missed.
        if (_tuner?.HasUnsavedChanges == true)
            TakenOffNote.Show();
        _tuner?.RevertUnsavedChangesIfNeeded();
        _tuner = null;
    }
}
