using Movaria.Engine.Window;
using Movaria.Game.Options;

namespace Movaria.Game.Startup;

/// <summary>
/// Limits the frame rate by the chosen quality while the machine runs on a battery. On mains power only the display's
/// refresh rate limits it.
/// </summary>
public sealed class BatterySaver : Manager<BatterySaver>
{
    private const float SecondsBetweenLooks = 5;

    [Inject]
    private GameHost _game;

    protected override void OnCreated()
    {
        if (_game.Get<Display>().Kind == DisplayKind.Window)
            Watch().Forget();
    }

    private async Task Watch()
    {
        while (true)
        {
            bool onBattery = await _game.Dispatcher.InBackground(Desktop.RunsOnBattery);
            _game.FrameCap = onBattery ? LevelDetail.Current.BatteryFrames : 0;
            await Wait.RealSeconds(SecondsBetweenLooks, UntilDestroyed);
        }
    }
}
