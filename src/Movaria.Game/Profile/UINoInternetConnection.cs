using System.Net.NetworkInformation;
using Movaria.Game.Core;
using Movaria.Game.Menus;
using Movaria.Game.Online;

namespace Movaria.Game.Profile;

/// <summary>Says over everything else that this machine is offline. Only who plays on a server far away has it.</summary>
public sealed class UINoInternetConnection : UIBehaviour
{
    [Inject]
    private AppLifecycle _lifecycle;

    private volatile bool _hasInternet = HasInternet();

    protected override ScreenDepth Depth => ScreenDepth.Bar;

    protected override bool TakesFocus => false;

    protected override bool MakesSound => false;

    /// <summary>From any thread.</summary>
    internal bool IsConnected
    {
        set => _hasInternet = value;
    }

    public static bool HasInternet() => NetworkInterface.GetIsNetworkAvailable();

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.KeepAcrossScenes();
        NetworkChange.NetworkAvailabilityChanged += OnAvailabilityChanged;
    }

    protected override void OnDestroyed()
    {
        NetworkChange.NetworkAvailabilityChanged -= OnAvailabilityChanged;
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        if (_lifecycle.IsPaused || IsOpen != _hasInternet)
            return;
        if (_hasInternet)
            Close();
        else
            Open();
    }

    protected override Element Build() =>
        new Element
        {
            new Panel(PanelLook.Solid)
            {
                new Row(Space.S) { Symbol.CloudOffOutline.Icon(24, Palette.Amber), new Label(Text("NO_INTERNET"), TypeScale.Body) }.Packs(
                    Align.Center
                ),
            }
                .Pad(Space.M, Space.S)
                .Pin(Anchor.Top, top: Space.M),
        };

    private void OnAvailabilityChanged(object? sender, NetworkAvailabilityEventArgs e) => IsConnected = e.IsAvailable;
}

internal sealed class ProfileStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.StartedEvent, Watch) { IsOptional = true }];

    private static void Watch(GameHost game)
    {
        if (game.Get<CloudChoice>().NeedsInternet)
            game.World.Create("Connection").Add(new UINoInternetConnection());
    }
}
