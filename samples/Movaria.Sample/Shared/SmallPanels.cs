using Movaria.Game.Online;

namespace Movaria.Sample.Shared;

/// <summary>Shows that something is going on. It is a switch, not a count: the first one who is ready turns it off.</summary>
public sealed class LoadingPanel : SamplePanel
{
    private bool _isShowing;

    public override Element View { get; } =
        new Panel(PanelLook.Solid) { Visible = false, Tint = Palette.Signal }
            .Holding(new Label("Loading …", TypeScale.Label, Palette.Ink))
            .Pad(Space.M, Space.S)
            .Pin(Anchor.Top, top: Space.S)
            .Named("Loading");

    public void Show() => SetState(true);

    public void Hide() => SetState(false);

    public void SetState(bool show)
    {
        if (_isShowing == show)
            return;
        _isShowing = show;
        View.Visible = show;
    }
}

/// <summary>Which version this is.</summary>
public sealed class FooterPanel : SamplePanel
{
    private readonly Label _info = new("", TypeScale.Small, Palette.Fog);

    public override Element View => _info;

    protected override void OnStarted() => _info.Text = $"v{DeviceInfo.Version}_{PlatformUtils.GetBundleVersionCode()}";
}

/// <summary>What there is to see until the main scene has come.</summary>
public sealed class SplashPanel : Component
{
    protected override void OnCreated() =>
        Object.Add(new Screen { Content = Plates.Ground(Palette.Ink).Holding(new Label("Starting …", TypeScale.Title).Pin(Anchor.Center)) });

    public void Hide() => Object.Destroy();
}

/// <summary>Nobody is signed in any more. It stays until the application is started again.</summary>
public sealed class SignedOutPanel : PopupPanel
{
    private readonly Label _title = new("", TypeScale.Heading);
    private readonly Label _message = new Label("", TypeScale.Body, Palette.Mist).Wraps().Named("SignedOut");

    public SignedOutPanel() => Fill(new Column(Space.M) { _title, _message });

    public void Show(string title, string message)
    {
        (_title.Text, _message.Text) = (title, message);
        Appear();
    }

    public override void OnBack() { }
}
