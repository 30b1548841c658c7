using Movaria.Game.Cameras;
using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Scenarios.Authoring;
using Movaria.Game.Scenarios.Cars;
using Movaria.Game.Scenarios.Light;
using Movaria.Game.Scenarios.Sounds;

namespace Movaria.Plays.Developer;

// The scenes that need nothing else of the game.
internal sealed partial class DeveloperTools
{
    private static async Task Sounds(Player player)
    {
        await player.Open<AudioSampleOpening>();
        await player.Wait(0.2f);
        foreach (var card in player.Shown().OfType<Button>().ToArray())
        {
            await player.Click(card.Name!);
        }

        await player.Picture("sounds");
        player.Check("the last card has read out", player.Find("SoundLog") is Label { Text: "Is Muted MenuMusic: False" });
    }

    private static async Task Catalogue(Player player)
    {
        await player.Open<CatalogueOpening>();
        await player.Click("PriceSearch");
        await player.Type("tier_2 turbo");
        await player.Wait(0.2f);
        player.Check("prices are found by parts of their ids", player.Find("FoundPrices") is { Children.Count: > 3 });
        await player.Click("SetMaxStatsInGame");
        await player.Click("SortByCategory");
        await player.Wait(0.2f);
        var buses = player.Game.Get<CarsDatabase>().GetCarEntriesSingleplayer().Where(car => car.CarRepo.GetCarCategory() == CarCategory.Bus);
        player.Check(
            "buses come first",
            player.Find("CheckedCars")!.Children[0] is Label first && buses.Any(bus => first.Text.StartsWith(bus.CarName))
        );
        await player.Picture("catalogue");
    }

    private static async Task Light(Player player)
    {
        await player.Open<LightTestOpening>();
        await player.Until("a car stands in the light", () => player.Game.World.Find<GuidedCar>() is not null);
        await player.Click("DayTime");
        await player.Click("Night");
        await player.Wait(1);
        await player.Picture("night");
        await player.Click("DayTime");
        await player.Click("Day");
        await player.Wait(1);
        await player.Picture("day");
    }

    private static async Task Cars(Player player)
    {
        await player.Open<CarSelectionOpening>();
        await player.Until("four cars are there", () => player.Sees("NextCar"));
        await player.Picture("car");
        await player.Click("PreviousCar");
        await player.Picture("last-car");
        await player.Click("Interior");
        await player.Wait(0.5f);
        await player.Picture("interior");
        await player.Click("Interior");
        await player.Click("NextCar");
        await player.Click("Wiper");
    }

    private static async Task Authoring(Player player)
    {
        await player.Open<AuthoringOpening>();
        player.Hold(Key.W);
        await player.Until("the car drives without the rest of the game", () => Speed() > 20);
        player.Release(Key.W);
        await player.Picture("plug-and-play");
        await player.Click("ActivateInterior");
        await player.Until("the camera is in the cabin", () => CameraData.Instance.CameraMode == CameraMode.Interior);
        await player.Click("BakeTexture");
        string picture = player.Game.World.Find<SaveRenderTexture>()!.Folder;
        await player.Until("the map's picture is saved", () => File.Exists(Path.Combine(picture, "BakedTexture.png")));
        await player.Click("ActivateMesh");
        await player.Wait(0.2f);
        await player.Picture("only-the-driver");
        await player.Click("InstallAAB");
        await player.Click("Chosen");
        await player.Type("Start");
        await player.Click("NormalizePosition");
        await player.Until("the chosen object is at 0", () => player.Game.World.FindObject("Start")!.Transform.LocalPosition == Vector3.Zero);

        float Speed() => player.Find("PlugAndPlaySpeed") is Label label ? float.Parse(label.Text) : 0;
    }
}
