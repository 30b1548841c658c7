using Movaria.Game.Developer;
using Movaria.Game.Online;

namespace Movaria.Game.Tests.Developer;

public sealed class DeveloperModeTests : IDisposable
{
    private readonly GameHost _game = new(services => new DeveloperFeature().AddServices(services));
    private readonly DeveloperMode _mode;
    private readonly string _here;

    public DeveloperModeTests() => (_mode, _here) = (_game.Get<DeveloperMode>(), DeviceInfo.GetDeviceId(_game.Get<Preferences>()));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void OnlyNamedDevicesAreDevelopers()
    {
        _mode.Initialize(null);
        _mode.Initialize(new DebugModeRemoteConfig { Enabled = true, TestAdsEnabled = true });
        _mode.Initialize(
            With(new DebugModeEntry(_here.ToUpperInvariant() + "X", "other letters", true), new DebugModeEntry("", "blank", true), null!)
        );
        Assert.False(_mode.IsEnabled);

        // The first entry for this device decides.
        _mode.Initialize(
            With(new DebugModeEntry(_here, "mine", TestAdsEnabled: false), new DebugModeEntry(_here, "mine again", TestAdsEnabled: true))
        );
        Assert.Equal((true, false), (_mode.IsEnabled, _mode.AdsTestSuiteEnabled));
        _mode.Initialize(With(new DebugModeEntry(_here, "mine", TestAdsEnabled: true)));
        Assert.True(_mode.AdsTestSuiteEnabled);
        Assert.Equal(_here, DeviceInfo.GetDeviceId(_game.Get<Preferences>()));
    }

    [Fact]
    public void FramesAreCountedInRealTimeAndCutToWholeNumbers()
    {
        _mode.ToggleFPS(true);
        Assert.Null(_game.World.Find<FpsCounter>());

        _mode.IsEnabled = true;
        _mode.ToggleFPS(true);
        for (int i = 0; i < 8; i++)
            _game.Step(0.0625f);
        Assert.Equal("FPS: 16", _game.World.Find<FpsCounter>()!.Text);
        _mode.ToggleFPS(false);
        _game.Step();
        Assert.Null(_game.World.Find<FpsCounter>());
    }

    private static DebugModeRemoteConfig With(params DebugModeEntry[] entries) => new() { TestAdsEnabled = true, DebugModeEntries = [.. entries] };
}
