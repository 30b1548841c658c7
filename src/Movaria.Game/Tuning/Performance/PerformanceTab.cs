using Movaria.Game.Cars.Performance;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Looks.Customize.States;

namespace Movaria.Game.Tuning.Performance;

/// <summary>The car's parts and engines: tiles below, the chosen one with its price beside the car.</summary>
internal sealed class PerformanceTab : CustomizeTab
{
    private MessagingBase? _bus;

    public override TabPlace Place => TabPlace.Performance;

    public override string Name => "PerformanceTab";

    public override string TextKey => "CUSTOMIZE_PERFORMANCE";

    public override CarFraming Framing => new(new(0.38f, 0.57f), new(0.58f, 0.44f));

    public override Element Show(TuningStateContext context)
    {
        _bus = new MessagingBase(context.Messenger);
        var manager = context.Vehicle.Object.GetRequired<CarPerformanceManager>();
        // The panel hears what the footer selects first.
        var panel = new UIDetailedPerformanceElement(manager, _bus);
        var footer = new UIPerformanceFooter(manager, _bus);
        _bus.Publish(Topics.Customization.ENTER_PERFORMANCE_MODE);
        return new PerformancePage(footer, panel);
    }

    public override void Leave()
    {
        _bus?.Publish(Topics.Customization.EXIT_PERFORMANCE_MODE);
        _bus?.UnsubscribeAll();
        _bus = null;
    }
}
