/*
 * Registers the driving keys as a frame module, and the single-player gameplay template under the
 * address by which it is looked up.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud;

internal sealed class HudFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddFrameModule<DrivingKeys>();

    public override void AddAssets(Assets assets) => assets.Add<Template>(GameplayContainer.SinglePlayerAddress, GameplayContainer.SinglePlayer);
}
