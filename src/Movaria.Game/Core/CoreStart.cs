/*
 * Offers two start steps, which call InitGO on the focus tracker and RaycastHandler.
 */
namespace Movaria.Game.Core;

internal sealed class CoreStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [new(StartPlace.AppLifecycle, _ => AppLifecycleTracker.InitGO()), new(StartPlace.RaycastHandler, _ => RaycastHandler.InitGO())];
}
