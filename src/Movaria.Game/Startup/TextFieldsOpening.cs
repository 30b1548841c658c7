using Movaria.Engine.Playing;
using Movaria.Game.Menus;

namespace Movaria.Game.Startup;

/// <summary>A panel in the garage with every kind of text field, and a list, to try by keys, mouse and gamepad.</summary>
public sealed class TextFieldsOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        game.World.Create("Text fields").Add(new FieldsPanel()).Open();
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }

    private sealed class FieldsPanel : BasePanel
    {
        protected override Element Build()
        {
            var answer = new Label("", TypeScale.Body, Palette.Mist);
            var fields = new Column(Space.M)
            {
                new TextField(placeholder: "Name", maxLength: 20).Named("Name").With(field => field.Submitted += text => answer.Text = text),
                new TextField(placeholder: "Password") { IsSecret = true }.Named("Password"),
                new TextField("2500", "Price", maxLength: 7) { Allows = char.IsAsciiDigit }.Named("Price"),
                new DropDown(0, "Everyone", "Friends", "Nobody").Named("List"),
                answer.Named("Answer"),
            };
            return Overlay(new Panel(PanelLook.Solid).Holding(fields.Pad(Space.L)).Wide(420).Pin(Anchor.Center));
        }
    }
}
