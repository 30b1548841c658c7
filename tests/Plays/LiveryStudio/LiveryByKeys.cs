namespace Movaria.Plays.LiveryStudio;

/// <summary>Without a pointer a decal comes onto the car where that is seen.</summary>
internal static class LiveryByKeys
{
    public static readonly string[] Bought = ["Number_Roundel"];

    public static async Task Draw(Player player)
    {
        int before = player.LayerCount();
        await player.Press(Key.Digit1);
        await player.Wait(1.2f);
        await player.Press(Key.Tab);
        await player.StepTo("LIVERY_NUMBERS", Key.Up, Key.Left, Key.Right);
        await player.Press(Key.Enter);
        await player.StepTo("Number_Roundel", Key.Down, Key.Left, Key.Up);
        await player.Press(Key.Enter);
        var start = player.Livery().Selected[0].UvPosition;
        player.Hold(Key.LeftShift);
        await player.Press(Key.Down);
        player.Release(Key.LeftShift);
        await player.Press(Key.D, 0.3f);
        player.Check("arrow keys move the decal", player.Livery().Selected[0].UvPosition != start);
        await player.Press(Key.Tab);
        await player.Show("by-keys");
        float size = player.Livery().Selected[0].Scale.Y;
        await player.Press(Key.Left, 0.5f);
        player.Check("sliders work by keys", player.Livery().Selected[0].Scale.Y < size);
        await player.Press(Key.Escape);
        await player.Press(Key.Enter);
        player.Check("and Enter pays", player.LayerCount() == before + 1 && !player.Livery().PendingPlacement);
    }
}
