/*
 * Registers the one CameraData that the cameras share, and CameraRig as a frame module.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Cameras.Rig;

namespace Movaria.Game.Cameras;

internal sealed class CamerasFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<CameraData>().AddFrameModule<CameraRig>();
}
