using Movaria.Game.Livery;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.LiveryStudio.Panels;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Workbench;

/// <summary>
/// The editor's controls in one plain row, without catalogue, prices and layers: for trying out the editor on whatever car
/// is there. A developer uses it; the game has the whole studio.
/// </summary>
internal sealed class LiveryUIConnector : Element
{
    private readonly LiveryCreator _creator;
    private readonly LiveryTarget? _car;
    private readonly ToolButton _tapModeToggle;
    private readonly Row _placement = new(Space.Xs);
    private readonly Dictionary<LiveryEditMode, ToolButton> _modes = [];

    public LiveryUIConnector(LiveryCreator creator, LiveryTarget? car)
    {
        (_creator, _car) = (creator, car);
        _tapModeToggle = Tool("TapModeToggle", Symbol.Spray, "LIVERY_TAP_CREATE", creator.ToggleTapMode);
        _placement.Holding(
            Tool("Confirm", Symbol.Check, "LIVERY_DONE", creator.Layers.DeselectLayer),
            Tool("Cancel", Symbol.Close, "LIVERY_CANCEL", creator.CancelPlacement),
            Tool("Delete", Symbol.Delete, "LIVERY_DELETE", creator.DeleteSelectedLayer),
            Mode(LiveryEditMode.Move, Symbol.CursorMove, "LIVERY_HELP_MOVE"),
            Mode(LiveryEditMode.Scale, Symbol.Resize, "LIVERY_SIZE"),
            Mode(LiveryEditMode.Rotate, Symbol.RotateRight, "LIVERY_ROTATION")
        );
        Add(
            new Row(Space.Xs)
            {
                Tool("Save", Symbol.CloudUpload, "BACKUP_SAVE", () => WithCar(car => car.Save())),
                Tool("Load", Symbol.CloudDownload, "BACKUP_LOAD", () => WithCar(car => car.BeginEditing(creator.Layers))),
                _tapModeToggle,
                _placement,
            }
        );
        Show();
    }

    protected override void OnAttached()
    {
        _creator.OnPlacementStarted += Show;
        _creator.OnPlacementEnded += Show;
        _creator.OnTapModeChanged += OnTapModeChanged;
        _creator.OnEditModeChanged += OnEditModeChanged;
    }

    protected override void OnDetached()
    {
        _creator.OnPlacementStarted -= Show;
        _creator.OnPlacementEnded -= Show;
        _creator.OnTapModeChanged -= OnTapModeChanged;
        _creator.OnEditModeChanged -= OnEditModeChanged;
    }

    private static ToolButton Tool(string name, Symbol symbol, string key, Action action) =>
        new ToolButton(name, symbol, Localized.Text(key)).OnClick(action);

    private ToolButton Mode(LiveryEditMode mode, Symbol symbol, string key) =>
        _modes[mode] = Tool($"{mode}", symbol, key, () => _creator.SetEditMode(mode));

    private void OnTapModeChanged(TapMode mode) => Show();

    private void OnEditModeChanged(LiveryEditMode mode) => Show();

    private void Show()
    {
        (_placement.Visible, _tapModeToggle.Visible) = (_creator.PendingPlacement, !_creator.PendingPlacement);
        _tapModeToggle.IsOn = _creator.TapMode == TapMode.Create;
        _tapModeToggle.Tooltip = Localized.Text(_tapModeToggle.IsOn ? "LIVERY_TAP_CREATE" : "LIVERY_TAP_SELECT");
        foreach (var (mode, button) in _modes)
            button.IsOn = mode == _creator.ActiveEditMode;
    }

    private void WithCar(Action<LiveryTarget> action)
    {
        if (_car.Alive is { } car)
            action(car);
        else
            GameHost.Current.Log.Warning("LiveryUIConnector: No LiveryTarget found in scene.");
    }
}
