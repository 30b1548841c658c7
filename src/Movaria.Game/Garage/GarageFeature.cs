/*
 * Registers the garage's services and the builder of its scene, which is listed among the assets
 * under the scene's name. Build awaits the hall and then creates the objects from the outside in,
 * because later ones are handed earlier ones: the car holder takes the showroom, the camera takes
 * the stand, and the driver takes both the stand and the visitor's place. The visitor is chosen by
 * the character that the player has selected.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Audio;
using Movaria.Game.Audio.Places;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Garage.Resale;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Garage.Views;
using Movaria.Game.Options;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

/// <summary>The scene "Garage": hall, stand, camera and music.</summary>
internal sealed class GarageFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services.AddSingleton<DefaultCarIcons>().AddSingleton<HallMaker>().AddSingleton<MultiplayerCarSaleCustomizationPriceCollector>();

    public override void AddAssets(Assets assets) => assets.Add<SceneBuilder>(SceneNames.GARAGE, Build);

    private static async Task Build(Scene scene, CancellationToken cancel)
    {
        var building = await GameHost.Current.Get<HallMaker>().Get();
        var today = GameHost.Current.Get<InternetTime>().LocalNow;
        // The season is judged once, by the local date at the time of building.
        scene.Create("Music").Add(new GarageMusic { UseSpecialMusic = WinterSeason.Includes(today) });
        var showroom = scene.Create("Showroom").Add(new ShowroomScene { Building = building });

        var inside = scene.Create("Inside");
        var stand = inside.AddChild("Stand");
        stand.Add(
            new GarageCarHolder
            {
                Showroom = showroom,
                PositionInsideGarage = inside,
                PositionOutsideGarage = scene.Create("Outside", outside => outside.Transform.Pose = Forecourt.Place),
            }
        );
        stand.Add(new GarageCarSpawner());
        GarageCameraController.Furnish(scene.Create("Camera"), stand.Transform);
        var visitor = inside.AddChild("Visitor", at: Hall.Corner);
        GarageCharacterHolder.Furnish(inside.AddChild("Driver"), stand, visitor);
        // The visitor's place exists at every level of detail, since the driver's holder needs it;
        // only the character that fills it depends on ornaments.
        if (LevelDetail.Current.HasOrnaments)
            scene.Create("Visitors").Add(new ScenarioCharactersSpawner { SpawnSlots = [new(visitor, Visitors())] });
    }

    /// <summary>All characters but the player's own driver, or he would meet himself.</summary>
    private static string[] Visitors()
    {
        string driver = GameHost.Current.Get<CharacterCustomizeManager>().GetCurrentCharactersCustomization().SelectedCharacterName;
        // The choice is between two names: a player who drives as the male meets the female, and
        // any other selected name gives the male.
        return [driver == CharacterSpawnableReferences.Male ? CharacterSpawnableReferences.Female : CharacterSpawnableReferences.Male];
    }
}
