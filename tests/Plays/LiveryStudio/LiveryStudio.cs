using Movaria.Cars.Body;
using Movaria.Game.Economy;
using Movaria.Plays.Looks;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.LiveryStudio;

internal sealed class LiveryStudio : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        GameEconomyManager.Instance.AddMoney(20_000);
        await player.Click(PAINT_ANCHOR);
        await player.Click("Swatch4");
        await player.Click("TuningButton");
        await player.Click("LiveryTab");
        await player.Until("the car's paint is known", () => player.Livery().Surface.IsReady);
        await Show(player, "opened");
        await Roof(player);
        await RightSide(player);
        await LeftSide(player);
    }

    private static async Task Roof(Player player)
    {
        await player.Press(Key.Digit3);
        await player.Click("Stripe_Twin");
        await player.Wait(1.2f);
        await player.Click(player.OnCar(LiveryView.Top, 0.3f, 1, -0.6f));
        await Show(player, "placed");
        await Drag(player, "ScaleHandle", new(250, 18));
        await Show(player, "stretched");
        await player.Drag(player.OnCar(LiveryView.Top, 0.3f, 1, -0.6f), player.OnCar(LiveryView.Top, 0, 1, -0.6f), 0.5f);
        await player.Click("Swatch8");
        await Show(player, "moved");
        await player.Click("LayerConfirm");
        await Show(player, "paid");
    }

    private static async Task RightSide(Player player)
    {
        await player.Press(Key.Digit2);
        await player.Click("LIVERY_NUMBERS");
        await player.Click("Number_Roundel");
        await player.Wait(1.2f);
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.6f, 0));
        await Show(player, "roundel");
        await player.Click("Number_7");
        await player.Click("Swatch11");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.6f, 0));
        await Drag(player, "ScaleHandle", new(-12, -12));
        await Drag(player, "RotateHandle", new(10, 2));
        await Show(player, "number");
        await player.Click("LIVERY_TEXT");
        await player.Click("LiveryText");
        await player.Type("Movaria");
        await player.Click("FontTechno");
        await Show(player, "typed");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.35f, -0.3f));
        await player.Click("Swatch1");
        await Drag(player, "ScaleHandle", new(-70, -10));
        await Show(player, "text");
        await player.Click("LayerConfirm");
    }

    private static async Task LeftSide(Player player)
    {
        await player.Click("MultiSelect");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.7f, 0.2f));
        await player.Click("Layer2");
        await player.Click("Layer3");
        await Show(player, "group");
        await player.Click("LayerDuplicate");
        await player.Press(Key.Digit2);
        await player.Wait(1.2f);
        await player.Click(player.OnCar(LiveryView.Left, -1, 0.5f, 0));
        await Show(player, "group-moved");
        await player.Click("LayerConfirm");
        await Show(player, "left");
    }

    private static async Task Drag(Player player, string handle, Vector2 by)
    {
        var from = player.PlaceIn(player.Find(handle)!);
        await player.Drag(from, from + by, 0.6f);
    }

    private static async Task Show(Player player, string picture)
    {
        await player.Wait(0.6f);
        await player.Picture(picture);
    }
}
