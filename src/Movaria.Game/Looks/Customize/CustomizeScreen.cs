using Movaria.Game.Cameras;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize;

/// <summary>Where the player changes the looks of the car on the stand. Only what is bought or selected outlasts its category.</summary>
public sealed class CustomizeScreen : BaseScreen, IFramesCar
{
    [Inject]
    private VehicleTuningController _tuningController;

    [Inject]
    private Messenger _messenger;

    [Inject]
    private CameraData _camera;

    private readonly PartIcons _icons = new(GameHost.Current.Dispatcher);
    private TuningStateContext _context = null!;
    private TuningScreenStatesManager? _states;
    private readonly CustomizeTab[] _tabs = [.. Feature.FindAll<CustomizeTab>(typeof(CustomizeScreen).Assembly).OrderBy(tab => tab.Place)];
    private Choice _tabButtons = null!;
    private KeyHints _hints = null!;
    private KeyHint _dragHint = null!;
    private CustomizeTab? _tab;

    public enum Action
    {
        Customize,
    }

    public override Enum[] OpenedBy => [Action.Customize];

    public override bool LetsViewTurn => true;

    public CarFraming Framing => _tab?.Framing ?? CarFraming.Customizing;

    /// <summary>The anchor whose choices are listed; empty without one.</summary>
    public string AnchorId { get; private set; } = "";

    protected override bool RemembersFocus => false;

    private CustomizeView View => _context.View;

    private ICarStand Stand => field.Alive ?? (field = World.Find<ICarStand>()!);

    /// <summary>Keys and gamepad step back to the categories first.</summary>
    public override bool HandleBack() => _tab?.HandleBack() == true || Root.Focus.RingVisible && View.ReturnToCategories();

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Customization.ANCHOR_PRESSED, OnAnchorPressed, _ => IsOpen);
        Listen(Topics.Garage.CAR_SPAWNED, _ => OpenFirstTab(), _ => IsOpen);
        Listen(Topics.Economy.ITEM_BOUGHT, _ => TakenOffNote.Remove());
    }

    protected override Element Build()
    {
        EndStates();
        _context = new TuningStateContext(_tuningController, _icons, _messenger, Log);
        _states = new TuningScreenStatesManager(_context);
        View.ResetButton.OnClick(OnResetToDefaultPressed);
        _tabButtons = new Choice(ChoiceLook.Tabs, [.. _tabs.Select(tab => Text(tab.TextKey))]).Naming([.. _tabs.Select(tab => tab.Name)]);
        _tabButtons.Changed += tab => Open(_tabs[tab]);
        Focused(View.Categories);
        OpenFirstTab();
        var page = Page("CUSTOMIZE", View, _tabButtons);
        _hints = page.Hints;
        _hints.Add(KeyHint.Turn);
        _dragHint = new KeyHint(Text("HINT_DRAG_KEY"), "RS", "HINT_LOOK_AROUND");
        return page;
    }

    // While another car is on its way, as after a change of kit, there is nothing to work on.
    protected override void OnLateFrame()
    {
        if (!IsOpen)
            return;

        View.Inert = _tuningController.CurrentVehicle is null || Stand.IsBusy;
        if (_tab is null)
            return;

        _tab.Follow();
        (_hints[0], _hints[1]) = _tab.Keys;
        // Where the view can be moved sideways, the keys that turn the car have another job.
        _hints[3] = _camera.CanPan ? _dragHint : KeyHint.Turn;
    }

    protected override void OnClose()
    {
        EndStates();
        Announce("");
        Publish(Topics.Customization.CUSTOMIZATION_SCREEN_CLOSED);
    }

    private void EndStates()
    {
        _tab?.Leave();
        _tab = null;
        _states?.Dispose();
        _states = null;
    }

    private void OpenFirstTab()
    {
        _tabButtons.Select(0, notify: false);
        Open(_tabs[0]);
    }

    private void Open(CustomizeTab tab)
    {
        _tab?.Leave();
        _tab = tab;
        _states!.OnAnchorChanged("");
        if (_tuningController.CurrentVehicle is not { } vehicle)
            return;

        _context.Vehicle = vehicle;
        var content = tab.Show(_context);
        View.ShowContent(content);
        if (content is not null)
        {
            Announce("");
            Root.Focus.Give(Root.Focus.FirstIn(content));
            return;
        }

        var selected = OwnedCarInstanceResolver.Instance.ResolveSelectedCar();
        CarPartButton[] buttons =
        [
            .. tab.CategoriesOf(_context)
                .Select(anchor =>
                    new CarPartButton(anchor, _messenger).Disabled(
                        anchor == BODY_KITS_ANCHOR && !LockedBodykitRules.CanOpenBodyKitCustomizationCategory(selected)
                    )
                ),
        ];
        View.ShowCategories(buttons);
        RefreshPartsUI(buttons.First(button => button.Enabled).AnchorId);
        TakeFocus();
    }

    /// <summary>The car wears its saved look again. The surface that was being painted stays chosen.</summary>
    private void OnResetToDefaultPressed()
    {
        string? surface = View.Parts.Tiles.OfType<BodyPaintButton>().FirstOrDefault(tile => tile.IsSelected)?.Name;
        View.HideOffer();
        RefreshPartsUI(AnchorId);
        if (surface is not null)
            View.Parts.Find<BodyPaintButton>(surface)!.OnSelect();
        if (Root.Focus.RingVisible)
            View.Parts.FocusChosen();
    }

    // Also done for the category that is open already, so that list, button and car start afresh together.
    private void OnAnchorPressed(string anchorName)
    {
        RefreshPartsUI(anchorName);
        if (Root.Focus.RingVisible)
            View.Parts.FocusChosen();
    }

    // The list comes before the state: that works on what the list has chosen.
    private void RefreshPartsUI(string anchorName)
    {
        _states!.OnAnchorChanged("");
        View.Enter(anchorName);
        _tab!.ListOf(anchorName).Display(anchorName, _context);
        Announce(anchorName);
        _states.OnAnchorChanged(anchorName, _tab);
    }

    private void Announce(string anchorName)
    {
        AnchorId = anchorName;
        Publish(Topics.Customization.ANCHOR_CHANGED, anchorName);
        Publish(Topics.Customization.FOCUS_ANCHOR_CAMERA, anchorName == BODY_KITS_ANCHOR ? "" : anchorName);
    }
}
