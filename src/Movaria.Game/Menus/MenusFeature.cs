/*
 * Registers services of the menus as singletons, so that whoever asks the container gets the same
 * instance, and with it the same state, on every screen.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;

namespace Movaria.Game.Menus;

internal sealed class MenusFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<CurrencyEffectState>()
            .AddSingleton<MenuNotices>()
            .AddSingleton<NewItemsHolder>()
            .AddSingleton<SettingsEditor>()
            .AddSingleton<UISizeController>();
}
