/*
 * Registers the catalogue, the managers and the figure maker as singletons, so that whoever
 * injects them shares one instance and what it remembers, and adds the demo scenes to the assets.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Characters.Demo;

namespace Movaria.Game.Characters;

internal sealed class CharactersFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton(game => OutfitDataDatasheet.Read(game.GetRequiredService<Assets>()))
            .AddSingleton<CharacterSpawnableReferences>()
            .AddSingleton<CharacterCustomizeManager>()
            .AddSingleton<CharacterCustomizationFinderManager>()
            .AddSingleton<Figures>();

    public override void AddAssets(Assets assets) => CharacterScenes.AddTo(assets);
}
