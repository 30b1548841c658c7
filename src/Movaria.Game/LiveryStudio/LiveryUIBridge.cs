using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.LiveryStudio.Handles;
using Movaria.Game.LiveryStudio.Panels;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Progress;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio;

/// <summary>
/// The studio's controls around the car: the catalogue on the left, colour and layers on the right, and below the car
/// what can be done with the selection. It joins them to the editor.
/// </summary>
internal sealed class LiveryUIBridge : Element
{
    private const float SideWidth = 272,
        HintSeconds = 3;

    private static readonly Vector2 MiddleOfView = new(0.5f, 0.48f);
    private static readonly Edges Page = MenuPage.ContentMargin;
    private static readonly KeyHint Confirm = KeyHint.Choose with { TextKey = "LIVERY_DONE" },
        Cancel = KeyHint.Back with { TextKey = "LIVERY_CANCEL" },
        Tools = new("Tab", "Y", "LIVERY_TOOLS"),
        Delete = new("Del", "X", "LIVERY_DELETE");

    private readonly LiveryCreator _creator;
    private readonly StudioCamera _camera;
    private readonly TutorialsManager _tutorials;
    private readonly DecalGrid _grid;
    private readonly ColourPanel _colour;
    private readonly LayerListUI _list;
    private readonly PlacementBar _bar;
    private readonly SlidingPanel _barHolder;
    private readonly StudioTools _tools;
    private readonly LiveryGizmo _gizmo;
    private readonly BrushCursor _brush;
    private readonly Element _controls = new();
    private readonly TutorialOverlay _tutorial = new();
    private readonly KeyHints _keys;
    private readonly Panel _hint;
    private float _hintLeft;

    public LiveryUIBridge(
        LiveryCreator creator,
        LiveryTarget car,
        StudioCamera camera,
        DecalCatalogue decals,
        LiveryFontRegistry fonts,
        TutorialsManager tutorials
    )
    {
        (_creator, _camera, _tutorials, Name) = (creator, camera, tutorials, "LiveryStudio");
        _grid = new DecalGrid(creator, decals, fonts, () => new StudioSettings(car, camera), PlaceText);
        _colour = new ColourPanel(creator);
        _list = new LayerListUI(creator, decals);
        _bar = new PlacementBar(creator);
        _barHolder = new SlidingPanel(_bar, 0, 1);
        var (colour, list) = (new SlidingPanel(_colour, 1, 0, isIn: true), new SlidingPanel(_list, 1, 0, isIn: true));
        _tools = new StudioTools(creator, colour, list, ShowHelp);
        _gizmo = new LiveryGizmo(creator);
        _brush = new BrushCursor(creator, GameHost.Current.Get<Devices>());
        _hint = new Panel { Visible = false }
            .Holding(new Label(Localized.Text("LIVERY_PLACE_ON_VEHICLE_HINT"), TypeScale.BodyStrong).Centered().Shrinking())
            .Pad(Space.M, 9);

        _controls.Add(new Shade(ShadeSide.Left, 0.3f, 200));
        _controls.Add(new Shade(ShadeSide.Top, 0.3f, 245));
        _controls.Add(_brush);
        _controls.Add(_gizmo);
        _controls.Add(_grid.Wide(SideWidth).Pin(Anchor.LeftEdge, left: Page.Left, top: Page.Top, bottom: Page.Bottom).EnterFrom(-40, 0));
        _controls.Add(
            new Column(Space.S) { colour, list.Grows() }
                .Wide(SideWidth)
                .Pin(Anchor.RightEdge, right: Page.Right, top: Page.Top, bottom: Page.Bottom)
                .EnterFrom(40, 0)
        );
        float beside = Page.Left + SideWidth + Space.M;
        _controls.Add(_tools.Pin(Anchor.Top, top: Page.Top));
        _controls.Add(_hint.Pin(Anchor.Top, top: Page.Top + 60));
        _controls.Add(_barHolder.Pin(Anchor.BottomEdge, left: beside, right: beside, bottom: Page.Bottom));
        _keys = new KeyHints(GameHost.Current.Get<Strings>(), Tools, Delete) { Visible = false };
        _controls.Add(_keys.Pin(Anchor.BottomRight, right: Page.Right, bottom: Space.L));
        Add(_controls);
        Add(_tutorial);
        Wire();
        _grid.ResetToDefault();
    }

    /// <summary>What Enter and Escape do now; null for what they do in all menus.</summary>
    public (KeyHint Enter, KeyHint Escape)? Keys => IsAtSelection ? (Confirm, Cancel) : null;

    private UiRoot UiRoot => Root!;

    /// <summary>
    /// Enter and Escape end what is open. Only who steps through the tools by keys or gamepad sees a ring there: then Enter
    /// presses that tool, and Escape leads back to the selection.
    /// </summary>
    private bool IsAtSelection =>
        _creator.PendingPlacement
        && !_tutorial.IsShowing
        && !(Root?.Focus is { RingVisible: true, Current: { } focused } && !focused.IsInside(_gizmo));

    protected override void OnAttached() => UiRoot.EnterPressed += HandleEnter;

    protected override void OnDetached() => UiRoot.EnterPressed -= HandleEnter;

    private bool HandleEnter() => IsAtSelection && _creator.HandleEnter();

    /// <summary>For a new player the studio explains itself once.</summary>
    public void Greet()
    {
        if (_tutorials.IsTutorialCompleted(TutorialType.LiveryCreator))
            return;

        ShowHelp();
        _tutorials.SaveTutorialProgress(TutorialType.LiveryCreator, true);
    }

    /// <summary>In each frame.</summary>
    public void Follow(float delta)
    {
        if (Root is null)
            return;

        var size = UiRoot.Size;
        float beside = Page.Left + SideWidth + Space.M + GizmoDragHandler.Radius;
        _gizmo.Room = new SKRect(beside, Page.Top + 66, size.Width - beside, size.Height - Page.Bottom - 130);
        _gizmo.Follow();
        _brush.Follow();
        if (_creator.PendingPlacement)
            _bar.Follow();
        if (_hintLeft > 0 && (_hintLeft -= delta) <= 0)
            _hint.Visible = false;
        if (!_tutorial.IsShowing && UiRoot.Focus.Current is not { TakesText: true })
            _camera.Follow(delta);
    }

    /// <summary>The help is closed first, then the way leads from the tools to the selection, and what is open ends.</summary>
    public bool HandleBack()
    {
        if (_tutorial.IsShowing)
            _tutorial.Hide();
        else if (_creator.PendingPlacement && !IsAtSelection)
            _gizmo.TakeFocus();
        else
            return _creator.HandleBack();
        return true;
    }

    /// <summary>Together with the buttons that it explains. They are deaf meanwhile, so that the focus stays on the way out.</summary>
    private void ShowHelp()
    {
        _controls.Inert = true;
        _barHolder.Slide(isIn: true);
        _tutorial.Show();
    }

    private void OnHelpClosed()
    {
        _controls.Inert = false;
        _barHolder.Slide(_creator.PendingPlacement);
        if (_creator.PendingPlacement)
            _gizmo.TakeFocus();
        else
            UiRoot.Focus.Give(UiRoot.Focus.FirstIn(_grid));
    }

    private void Wire()
    {
        _creator.OnPlacementStarted += OnPlacementStarted;
        _creator.OnPlacementEnded += OnPlacementEnded;
        _creator.OnTapModeChanged += mode =>
        {
            _tools.Show();
            _hint.Visible &= mode == TapMode.Create;
        };
        _creator.OnDecalColorSyncRequested += _colour.Show;
        _creator.Layers.OnLayersChanged += _list.RefreshList;
        _creator.Layers.OnLayerAppearanceChanged += _list.OnLayerAppearanceChanged;
        _creator.Layers.OnLayerAppearanceChanged += _ => _bar.ShowLayer();
        _grid.DecalChosen += OnDecalChosen;
        _grid.TabOpened += () => _hint.Visible = false;
        _grid.TextEnded += OnTextEnded;
        _tutorial.Closed += OnHelpClosed;
        _gizmo.ToolsWanted += () => UiRoot.Focus.StepTo(UiRoot.Focus.FirstIn(_bar)!);
    }

    // With keys or a gamepad there is no pointer to place it with.
    private void OnDecalChosen()
    {
        if (Root?.Focus.RingVisible == true && PlaceInMiddle())
            return;

        (_hint.Visible, _hintLeft) = (true, HintSeconds);
    }

    private void OnTextEnded(bool isReady)
    {
        bool hasPointer = !UiRoot.Focus.RingVisible;
        (_hint.Visible, _hintLeft) = (isReady && hasPointer && _creator.TapMode == TapMode.Create, HintSeconds);
    }

    /// <summary>The words are ready. If they are on the car already, the player goes on there.</summary>
    private void PlaceText()
    {
        if (_creator.SelectedText is not null)
            _gizmo.TakeFocus();
        else
            PlaceInMiddle();
    }

    /// <summary>In the middle of the view, or on the nearest paint below, above or beside it.</summary>
    private bool PlaceInMiddle()
    {
        var size = new Vector2(UiRoot.PixelSize.Width, UiRoot.PixelSize.Height);
        return _creator.ConfirmWithEconomy()
            && _creator.Surface.FindRoom(size * MiddleOfView, step: size.Y * 0.03f) is { } point
            && _creator.PasteDecal(point);
    }

    private void OnPlacementStarted()
    {
        _list.RefreshSelection();
        if (!_creator.Layers.MultiSelectMode)
            ShowTab();
        (_hint.Visible, _keys.Visible) = (false, true);
        _tools.Show();
        _bar.Show();
        _barHolder.Slide(isIn: true);
        _grid.RefreshText();
        _gizmo.TakeFocus();
    }

    private void OnPlacementEnded()
    {
        bool hadFocus = UiRoot.Focus.Current?.IsInside(_barHolder) == true || UiRoot.Focus.Current?.IsInside(_gizmo) == true;
        _list.RefreshSelection();
        _keys.Visible = false;
        _barHolder.Slide(isIn: false);
        _gizmo.Follow();
        _grid.RefreshDecals();
        _grid.RefreshText();
        if (hadFocus)
            UiRoot.Focus.Give(_grid.FocusPlace);
    }

    private void ShowTab()
    {
        if (_creator.SelectedText is not null)
            _grid.ShowTextTab();
        else
            _grid.HideTextPanel();
    }
}
