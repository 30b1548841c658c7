/*
 * Lays out the studio's screen and links its controls to the camera and the picture taker.
 * OnCreated makes the photograph panel that Build needs, and OnStarted opens the screen. From then
 * on OnFrame carries the stick values to the camera and reads the progress of a photograph, which
 * blocks the page while it develops. The finished picture arrives through PictureTaken and appears
 * on a small button that opens it large.
 */
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.PhotoStudio.Sets;
using Movaria.Game.States;

namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>The studio's one panel: what the photograph will show, and the controls for car, set, lens and camera beside it.</summary>
public sealed partial class PhotoStudioUI : BasePanel
{
    private const float PanelWidth = 324;

    /// <summary>
    /// Kept for the life of the panel; ShowPage replaces what is in it.
    /// </summary>
    private readonly ScrollView _controls = new();
    private MenuPage _page = null!;
    private ViewfinderFrame _frame = null!;
    private Panel _developing = null!;
    private ProgressBar _progress = null!;
    private Picture _pictureHolder = null!;
    private Button _showPicture = null!;
    private PhotographPanel _photograph = null!;
    /// <summary>
    /// Null unless the camera page is open.
    /// </summary>
    private AimStick? _lookStick,
        _orbitStick;
    /// <summary>
    /// Index of the open page, in the order of the names in Build and of the cases in ShowPage.
    /// </summary>
    private int _openPage;

    public required PhotoStudioCarControls CarControls { get; init; }

    public required PhotoStudioPostProcessingControls PostProcessingControls { get; init; }

    public required PhotoStudioEnvironmentControls EnvironmentControls { get; init; }

    public required PhotoStudioCameraController CameraController { get; init; }

    public required PhotoStudioPictureTaker PictureTaker { get; init; }

    protected override ScreenDepth Depth => ScreenDepth.Menu;

    protected override bool IsModal => false;

    protected override bool TakesFocus => true;

    protected override bool RemembersFocus => true;

    protected override bool UsesWasd => true;

    // While a photograph develops, this key does as little as the buttons.
    public override void OnBackPressed()
    {
        if (!_page.Inert)
            GoToGarage();
    }

    protected override Element Build()
    {
        _frame = new ViewfinderFrame(PictureTaker.Viewfinder);
        _progress = new ProgressBar();
        _developing = new Panel(PanelLook.Solid) { Visible = false }
            .Holding(new Column(12) { new Label(Text("STUDIO_DEVELOPING"), TypeScale.Label).Centered(), _progress })
            .Pad(Space.L, Space.M)
            .Wide(280);
        // Lies within the viewfinder's frame, over the picture that is being taken.
        _frame.Add(_developing.Pin(Anchor.Center));
        _pictureHolder = new Picture(PictureTaker.Picture, ImageFit.Cover);
        // Hidden until there is a picture, but shown at once if one was taken before this was
        // built. _photograph must exist by now, as its Open is bound here.
        _showPicture = new Button("") { Visible = PictureTaker.Picture is not null }
            .Named("showPicture")
            .Size(100, 56)
            .Pad(3)
            .Holding(_pictureHolder)
            .OnClick(_photograph.Open);
        // The titles, the names and the cases in ShowPage share one order; a new page needs its
        // place in all three.
        var pages = new Choice(ChoiceLook.Segments, Text("STUDIO_CAR"), Text("STUDIO_SET"), Text("STUDIO_LENS"), Text("STUDIO_CAMERA"))
            .Starting(_openPage)
            .Naming("carPage", "setPage", "lensPage", "cameraPage");
        pages.Changed += ChangePage;
        // The first page is shown by hand, as the handler above answers later changes.
        ShowPage(_openPage);

        // Any set but the second counts as the first. It decides between the offer to go on and
        // the offer to start again; both buttons load the second set.
        bool isFirst = LevelManager.Instance.GameStateConfiguration.SceneName != PhotoStudioMaps.PHOTO_STUDIO_2;
        var bar = new Row(Space.M)
        {
            _showPicture,
            Focused(new Button(Text("STUDIO_TAKE"), ButtonKind.Primary, Symbol.CameraIris).Named("photoButton").High(56).OnClick(TakePicture)),
            new Button(Text(isFirst ? "STUDIO_NEXT" : "STUDIO_AGAIN"), icon: isFirst ? Symbol.WeatherSunset : Symbol.Restart)
                .Named("nextScene")
                .High(56)
                .OnClick(LoadNextPhotoScene),
        };
        // The frame and the bar leave PanelWidth plus two margins free on the right, so that
        // neither lies under the control panel.
        var content = new Element
        {
            new Shade(ShadeSide.Top, 0.16f, 170),
            new Shade(ShadeSide.Bottom, 0.2f, 190),
            _frame.Pin(Anchor.Fill, left: Space.Page, top: 96, right: PanelWidth + 2 * Space.L, bottom: 128),
            bar.Packs(Align.Center, Justify.Center).Pin(Anchor.BottomEdge, left: Space.Page, right: PanelWidth + 2 * Space.L, bottom: 58),
            new Panel { Shadow = true, Solid = true }
                .Holding(new Column(Space.M) { pages, _controls.Grows() })
                .Pad(20, Space.M)
                .Wide(PanelWidth)
                .Pin(Anchor.RightEdge, top: Space.L, right: Space.L, bottom: Space.L)
                .EnterFrom(40, 0),
        };
        _page = new MenuPage(Strings, Text("PHOTO_STUDIO"), content);
        // The page keys go through the choice, so its marked segment and the shown controls stay
        // together.
        _page.TurnsWith(KeyHint.Page, by => pages.Select(pages.Selected + by));
        _page.Hints.Add(KeyHint.Turn);
        _page.Hints.Add(KeyHint.Zoom);
        _page.Add(MenuPage.BackButton(GoToGarage).Named("garageButton"));
        return _page;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The panel gets a function instead of the picture, so that it can ask for the latest one
        // after each photograph.
        _photograph = World.Create("Photograph").Add(new PhotographPanel { Picture = () => PictureTaker.Picture });
        PictureTaker.PictureTaken += ShowPicture;
    }

    protected override void OnStarted() => Open();

    protected override void OnFrame()
    {
        // A missing stick counts as zero. Turning the page in the middle of a push therefore stops
        // the camera instead of leaving the last direction in force.
        CameraController.LookStick = _lookStick?.Value ?? default;
        CameraController.OrbitStick = _orbitStick?.Value ?? default;
        ShowProgress();
    }

    private static void GoToGarage() => GameStateManager.Instance.LoadMainMenu();

    // On the last set this builds it anew, with all controls as at first.
    private static void LoadNextPhotoScene()
    {
        var states = GameStateManager.Instance;
        // Copies the present plan and changes the scene alone, so its other settings carry over.
        states.SetOff(states.CurrentState, states.Plan with { SceneName = PhotoStudioMaps.PHOTO_STUDIO_2 });
    }

    private void TakePicture()
    {
        _frame.Flash();
        // Not awaited: progress is read each frame, and the result comes through PictureTaken.
        PictureTaker.TakePicture().Forget();
    }

    private void ShowPicture()
    {
        _pictureHolder.Image = PictureTaker.Picture;
        _showPicture.Visible = true;
    }

    // What is being photographed must not change.
    private void ShowProgress()
    {
        // Null means that no photograph is developing, while 0 means that one has just begun; the
        // test is therefore for null and not for zero.
        var share = PictureTaker.Progress;
        _page.Inert = share is not null;
        // Runs just when developing begins or ends. The box starts transparent and fades in, and
        // the bar goes back to zero without animation, so that it doesn't run backwards from the
        // last photograph.
        if (_developing.Visible != _page.Inert)
        {
            (_developing.Visible, _developing.Opacity) = (_page.Inert, 0);
            _developing.FadeTo(1, Tempo.Panel);
            _progress.Set(0, animated: false);
        }

        _progress.Set(share ?? 0);
    }
}
