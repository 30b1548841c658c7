using System.Net;
using System.Net.Sockets;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Online;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Garage;
using Movaria.Services.Clients;
using Movaria.Services.Requests;

namespace Movaria.Plays.PhotoStudio;

/// <summary>
/// Two cars are photographed on both sets, by mouse, keys and gamepad; every control shows what it does. Then come a
/// livery that isn't allowed, and a server that is silent.
/// </summary>
internal sealed class PhotoStudio : Play
{
    private const string RedCar = "fulmina",
        YellowCar = "sarissa";

    private bool _waitsForServer;

    public override float TimeLimit => 2000;

    public override bool KeepsRealTime => _waitsForServer;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        InventoryManager.Instance.AddCarToInventory(YellowCar);
        InventoryManager.Instance.AddCarToInventory(RedCar);
        await player.Choose(RedCar);
        await player.Picture("garage");
        await player.EnterStudio();
        await ByMouse(player);
        await ByKeys(player);

        await player.Choose(YellowCar);
        RacingColours.Paint(player.Game, "27");
        await player.Wait(1);
        await player.EnterStudio();
        await ByPad(player);

        await player.Choose(YellowCar);
        await BeRefused(player);
        await HearNothing(player);
        await player.Choose(RedCar);
        await player.EnterStudio();
    }

    private static async Task ByMouse(Player player)
    {
        await player.Drag(new(500, 300), new(607, 300));
        await player.TurnWheel(2);
        await player.Slide("carWhealSlider", 0.8f);
        await player.Click("lowBeamLights");
        await player.Click("lensPage");
        await player.Slide("bloomIntensity", 0.5f);
        await player.Photograph("hall");
        await player.Click("showPicture");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Picture("photograph");
        await player.Click("ClosePhotograph");
        await player.Wait(Tempo.Panel.Seconds);

        foreach (string page in (string[])["carPage", "lensPage", "setPage", "cameraPage"])
            await player.UseEveryControl(page);
        await player.Click("nextScene");
        await player.UntilOnSet(PhotoStudioMaps.PHOTO_STUDIO_2);
    }

    private static async Task ByKeys(Player player)
    {
        await player.Press(Key.A, seconds: 0.12f);
        await player.Press(Key.W, seconds: 0.2f);
        await player.Press(Key.E);
        await player.Press(Key.E);
        var focus = player.Game.Get<UiRoot>().Focus;
        await player.Press(Key.Right);
        await player.Press(Key.Right);
        for (int i = 0; i < 12 && focus.Current?.Name != "depthOfFieldFocalLength"; i++)
            await player.Press(Key.Up);
        float before = FocalLength();
        for (int i = 0; i < 5; i++)
            await player.Press(Key.Right);
        await player.Picture("keys");
        player.Check("the arrows make the lens longer", FocalLength() > before + 20);
        await player.Press(Key.E);
        await player.Press(Key.Q);
        await player.Press(Key.Q);
        player.Check("the page keys go on from any control", player.Sees("mirror"));
        await player.Photograph("terrace");
        await player.Press(Key.Escape);
        await player.UntilBackInGarage();

        float FocalLength() => player.Game.World.Find<PhotoStudioPostProcessingControls>()!.Look.DepthOfField!.FocalLength;
    }

    private static async Task ByPad(Player player)
    {
        await player.Press(PadButton.Right);
        await player.Press(PadButton.South);
        await player.UntilOnSet(PhotoStudioMaps.PHOTO_STUDIO_2);
        player.Move(PadAxis.RightTrigger, 1);
        await player.Wait(0.25f);
        player.Move(PadAxis.RightTrigger, 0);
        await player.Wait(0.5f);
        await player.Press(PadButton.South);
        player.KeepPhotograph("livery");
        await player.Press(PadButton.East);
        await player.UntilBackInGarage();
    }

    private static async Task BeRefused(Player player)
    {
        RacingColours.Paint(player.Game, "666");
        var car = GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();
        player.Game.Get<LiveryPersistence>().TryLoadJson(car.GetResolvedPersistentProjectId()!, out string? livery);
        player.Game.Get<CloudChoice>().Own!.BlockLivery(LiveryModerationSnapshot.Fingerprint(livery!));
        await player.Click("photoStudioButton");
        await player.Until("the player is told that his livery is blocked", () => player.Says("LIVERY_BLOCKED_IN_PHOTOS"));
        await player.Wait(Tempo.Panel.Seconds);
        await player.Picture("blocked");
        await player.Click("PopupYes");
        player.Check("he is still in the garage", GameStateManager.Instance.IsGarageState && player.Garage().TakesInput);
    }

    private async Task HearNothing(Player player)
    {
        RacingColours.Paint(player.Game, "5");
        using var silence = new TcpListener(IPAddress.Loopback, 0);
        silence.Start();
        using var cloud = new HttpCloud(new Uri($"http://{silence.LocalEndpoint}"));
        player.Game.Get<LiveryModerationCheck.Request>().Initialize(cloud);
        player.ExpectInLog("[LiveryModeration] Unavailable");
        _waitsForServer = true;
        await player.Click("photoStudioButton");
        await player.Until("after a while he is asked to wait", () => player.Says("PROCESSING_YOUR_LIVERY_MESSAGE"));
        await player.Wait(Tempo.Panel.Seconds);
        await player.Picture("waiting");
        await player.Until("the wait has an end", () => player.Says("LIVERY_NOT_CHECKED"), atMost: 60);
        _waitsForServer = false;
        await player.Wait(Tempo.Panel.Seconds);
        await player.Picture("silent");
        await player.Click("PopupYes");
    }
}
