using Microsoft.Extensions.DependencyInjection;
using Movaria.Engine.Window;

namespace Movaria.Engine.Host;

public static class ServiceExtensions
{
    /// <summary>Registers a subsystem as a service that is also called in every frame.</summary>
    public static IServiceCollection AddFrameModule<T>(this IServiceCollection services)
        where T : FrameModule =>
        services.AddSingleton<T>().AddSingleton(provider => new ModuleEntry(provider.GetRequiredService<T>(), typeof(T).Name));

    /// <summary>Input, window, physics, picture, interface and sound, in the order in which a frame needs them.</summary>
    public static IServiceCollection AddSubsystems(this IServiceCollection services) =>
        services
            .AddSingleton<Cache>()
            .AddSingleton<Display>()
            .AddSingleton<UiRoot>()
            .AddSingleton<Devices>()
            .AddSingleton<RendererMaker>()
            .AddSingleton(provider => provider.GetRequiredService<RendererMaker>().Make())
            .AddFrameModule<InputModule>()
            .AddFrameModule<WindowModule>()
            .AddFrameModule<PhysicsModule>()
            .AddFrameModule<PictureModule>()
            .AddFrameModule<InterfaceModule>()
            .AddFrameModule<SoundModule>();
}
