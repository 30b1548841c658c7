using Movaria.Cars.Body;

namespace Movaria.Plays.LiveryStudio;

/// <summary>Stripes over the whole car, a number and a name on both doors, and flames that are mirrored on the other side.</summary>
internal static class LiveryByMouse
{
    public static readonly string[] Bought =
    [
        "Stripe_Twin",
        "Stripe_Bolt",
        "Number_Roundel",
        "Number_7",
        "Text Layer",
        "Flame_Comet",
        "Stripe_Slashes",
        // All but the first two once more, as copies on the other side.
        "Number_Roundel",
        "Number_7",
        "Text Layer",
        "Flame_Comet",
        "Stripe_Slashes",
    ];

    public static async Task Draw(Player player)
    {
        await player.Show("opened");
        await StripesFromAbove(player);
        await TakeBack(player);
        await NumberOnTheRight(player);
        await FlamesOnTheRight(player);
        await AllOnTheLeft(player);
    }

    private static async Task StripesFromAbove(Player player)
    {
        await player.Press(Key.Digit3);
        await player.Click("Stripe_Twin");
        await player.Wait(1.2f);
        await player.PointAt(player.OnCar(LiveryView.Top, 0.3f, 1, -0.6f));
        await player.Show("about-to-place");
        await player.Click(player.OnCar(LiveryView.Top, 0.3f, 1, -0.6f));
        await player.Show("placed");
        await player.DragHandle("ScaleHandle", new(285, 18));
        await player.Drag(player.OnCar(LiveryView.Top, 0.3f, 1, -0.6f), player.OnCar(LiveryView.Top, 0, 1, -0.6f), 0.5f);
        await player.Show("stretched-and-moved");
        await player.Click("LayerConfirm");
    }

    private static async Task TakeBack(Player player)
    {
        await player.Click("Stripe_Bolt");
        await player.Click(player.OnCar(LiveryView.Top, 0.3f, 1, 1.5f));
        await player.Click("LayerConfirm");
        await player.Press(Key.Z);
        player.Check("undo takes the last layer back", player.LayerCount() == 1);
        await player.Click("LiveryRedo");
        player.Check("and what was paid for can be had again", player.LayerCount() == 2);
        await player.Click("Layer1");
        await player.Press(Key.Delete);
        player.Check("a selected layer can be deleted", player.LayerCount() == 1);
    }

    private static async Task NumberOnTheRight(Player player)
    {
        await player.Press(Key.Digit2);
        await player.Click("LIVERY_NUMBERS");
        await player.Click("Number_Roundel");
        await player.Wait(1.2f);
        player.Hold(Key.LeftShift);
        await player.Drag(player.OnCar(LiveryView.Right, 1, 0.6f, -0.5f), player.OnCar(LiveryView.Right, 1, 0.6f, -0.65f), 0.3f);
        player.Release(Key.LeftShift);
        await player.PointAt(player.OnCar(LiveryView.Right, 1, 0.6f, 0.5f));
        await player.Show("smaller-brush");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.6f, 0.5f));
        await player.Click("Number_7");
        await player.Click("Swatch11");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.6f, 0.5f));
        await player.DragHandle("ScaleHandle", new(-12, -12));
        await player.DragHandle("RotateHandle", new(9, 2));
        await player.Show("number");
        await player.Click("LIVERY_TEXT");
        await player.Click("LiveryText");
        await player.Type("Movaria");
        await player.Click("FontTechno");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.42f, -0.36f));
        await player.Click("Swatch8");
        await player.Show("text");
        await player.Click("LayerConfirm");
    }

    private static async Task FlamesOnTheRight(Player player)
    {
        await player.Click("LIVERY_FLAMES");
        await player.Click("Flame_Comet");
        await player.Click("Swatch1");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.78f, 1.25f));
        await player.Click("LayerFlipHorizontal");
        await player.Click("LIVERY_STRIPES");
        await player.Click("Stripe_Slashes");
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.7f, -1.1f));
        await player.DragHandle("ScaleHandle", new(-14, -8));
        await player.Show("flame-and-slashes");
        await player.Click("LayerConfirm");
    }

    private static async Task AllOnTheLeft(Player player)
    {
        await player.Click("MultiSelect");
        await CopyToTheLeft(player, [1, 2, 3], y: 0.54f, z: -0.15f);
        await player.Click("LayerConfirm");
        await player.Press(Key.Digit2);
        await CopyToTheLeft(player, [7, 8], y: 0.74f, z: 0.07f);
        await player.Click("LayerFlipHorizontal");
        await player.Show("mirrored-group");
        await player.Click("LayerConfirm");
        await player.Click("MultiSelect");
        player.Check("a group is copied with all its layers", player.LayerCount() == 11);
    }

    private static async Task CopyToTheLeft(Player player, int[] layers, float y, float z)
    {
        foreach (int layer in layers)
            await player.Click($"Layer{layer}");
        await player.Click("LayerDuplicate");
        await player.Press(Key.Digit2);
        await player.Wait(1.2f);
        await player.Click(player.OnCar(LiveryView.Left, -1, y, z));
        await player.Show("group-on-the-left");
    }
}
