/*
 * Works through one form of text fields and a list, first by keyboard and mouse, then by gamepad
 * alone. The steps share the focus and the contents of the fields, so each relies on where the one
 * before stopped.
 */
using Movaria.Game.Startup;

namespace Movaria.Plays.Menus;

/// <summary>Fills in text fields and a list by keyboard, by mouse and by gamepad alone.</summary>
internal sealed class Typing : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<TextFieldsOpening>();
        await player.Click("Name");
        await player.Type("Ada Lovelace");
        await PressWithControl(player, Key.A);
        await PressWithControl(player, Key.C);
        // End drops the selection that Control+A made; otherwise the comma would replace the name.
        await player.Press(Key.End);
        await player.Type(", ");
        await PressWithControl(player, Key.V);
        // The name has 12 characters and the comma with its space 2, so only 6 of the 12 pasted
        // ones fit into 20.
        player.Check("a copy is pasted, as far as there is room", TextOf("Name") == "Ada Lovelace, Ada Lo");
        await player.Click("Password");
        await player.Type("wasd and space");
        await player.Picture("fields");
        await player.Press(Key.Tab);
        await player.Press(Key.Backspace);
        await player.Press(Key.Backspace);
        player.Check("backspace erases and doesn't lead back", TextOf("Price") == "25");

        // From "Price", two steps up pass "Password" and reach "Name".
        await player.Press(PadButton.Up);
        await player.Press(PadButton.Up);
        await player.Press(PadButton.South);
        await player.Press(PadButton.West, 3);
        player.Check("held, the button erases letter by letter", TextOf("Name") == "");
        // The first South opens no new field but types q; two steps right lead to e, South types
        // it, North adds the space and South types e again.
        foreach (var button in new[] { PadButton.South, PadButton.Right, PadButton.Right, PadButton.South, PadButton.North, PadButton.South })
            await player.Press(button);
        await player.Picture("screen-keyboard");
        player.Check("the gamepad has typed", TextOf("Name") == "qe e");
        await player.Press(PadButton.Start);
        await player.Until("the text is submitted", () => player.Find("Answer") is Label { Text: "qe e" });

        // Three steps down lead from "Name" past the other fields to the list.
        for (int i = 0; i < 3; i++)
            await player.Press(PadButton.Down);
        await player.Press(PadButton.South);
        await player.Press(PadButton.Down);
        await player.Picture("list");
        await player.Press(PadButton.South);
        player.Check("the gamepad has chosen", player.Find("List") is DropDown { Selected: 1 });

        // Null if the control is missing or is no text field, so a check fails instead of
        // throwing.
        string? TextOf(string name) => (player.Find(name) as TextField)?.Text;
    }

    private static async Task PressWithControl(Player player, Key key)
    {
        // Control is down only around this one press, so the letters typed afterwards are plain
        // text again.
        player.Hold(Key.LeftControl);
        await player.Press(key);
        player.Release(Key.LeftControl);
        await player.Wait(0.05f);
    }
}
