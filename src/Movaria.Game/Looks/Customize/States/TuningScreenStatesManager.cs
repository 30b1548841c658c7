using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>Gives each category a state of its own, so that no preview, price or button is carried over into the next.</summary>
public sealed class TuningScreenStatesManager : IDisposable
{
    private readonly TuningStateContext _context;
    private readonly WheelTurner _wheels = new(GameHost.Current);
    private BaseTuningState? _currentState;
    private string _paintAnchorId = "";

    public TuningScreenStatesManager(TuningStateContext context)
    {
        _context = context;
        context.Bus.Subscribe(Topics.Customization.PAINT_BODY_PART_SELECTED, anchor => _paintAnchorId = anchor);
    }

    /// <param name="anchorId">Empty for no category.</param>
    public void OnAnchorChanged(string anchorId, CustomizeTab? tab = null)
    {
        if (_currentState is { } left)
        {
            _currentState = null;
            _context.View.LeaveOffer();
            _context.TuningController.RevertToSavedTuningData();
            left.OnStateExit();
        }

        _currentState = anchorId == "" ? null : tab?.StateOf(anchorId, _context) ?? GetStateByAnchorId(anchorId);
        _currentState?.OnStateEnter();
    }

    public void Dispose()
    {
        OnAnchorChanged("");
        _context.Bus.UnsubscribeAll();
        _context.View.Parts.Bus.UnsubscribeAll();
        _context.Icons.Drawn -= _context.View.Parts.Refresh;
    }

    private BaseTuningState GetStateByAnchorId(string anchorId) =>
        anchorId switch
        {
            BODY_KITS_ANCHOR => new BodyKitState(_context),
            LICENSE_PLATE_ANCHOR => new LicensePlateState(_context),
            RIM_ANCHOR or TIRE_ANCHOR => new WheelsState(_context, anchorId, _wheels),
            _ when IsPaintAnchor(anchorId) => new PaintState(_context, anchorId, _paintAnchorId),
            _ => new VisualItemState(_context, anchorId),
        };
}
