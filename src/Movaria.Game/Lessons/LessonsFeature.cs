/*
 * Registers the lesson services as singletons; IMapRestrictions resolves to the same
 * MissionsCatalog that the lessons use, so both names lead to one shared instance and its state.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Menus.Maps;

namespace Movaria.Game.Lessons;

internal sealed class LessonsFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<MissionsCatalog>()
            .AddSingleton<IMapRestrictions>(provider => provider.GetRequiredService<MissionsCatalog>())
            .AddSingleton<LessonBuilder>()
            .AddSingleton<LessonAtlas>();
}
