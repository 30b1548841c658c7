using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Texts;

public sealed class TextsFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<LocalizationSelector>();
}
