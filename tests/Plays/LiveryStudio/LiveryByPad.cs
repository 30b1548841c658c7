namespace Movaria.Plays.LiveryStudio;

internal static class LiveryByPad
{
    public static readonly string[] Bought = ["Number_7"];

    public static async Task Draw(Player player)
    {
        int before = player.LayerCount();
        foreach (var button in (PadButton[])[PadButton.Right, PadButton.Right, PadButton.Down, PadButton.Down, PadButton.Down, PadButton.South])
            await player.Press(button);
        await player.Press(PadButton.West);
        player.Check("X takes the decal away again", player.LayerCount() == before);
        await player.StepTo("Number_7", PadButton.Down, PadButton.Left, PadButton.Up);
        await player.Press(PadButton.South);
        player.Move(PadAxis.LeftY, 1);
        await player.Wait(0.8f);
        player.Move(PadAxis.LeftY, 0);
        await player.Press(PadButton.North);
        await player.Press(PadButton.Left);
        await player.StepTo("Swatch8", PadButton.Up, PadButton.Right, PadButton.Down);
        await player.StepTo("Swatch11", PadButton.Right);
        await player.Press(PadButton.South);
        await player.Show("by-pad");
        await player.Press(PadButton.East);
        await player.Press(PadButton.South);
        player.Check("and A pays", player.LayerCount() == before + 1 && !player.Livery().PendingPlacement);
    }
}
