using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Screens;

/// <summary>Asks before the game ends.</summary>
public sealed class ExitScreen : BaseScreen
{
    public override Enum[] OpenedBy => [TopMasterElement.Action.Exit];

    protected override Element Build()
    {
        var stay = new Button(Text("EXIT_STAY")).Named("Stay").OnClick(UIMainFlow.GoBack);
        var exit = new Button(Text("EXIT"), ButtonKind.Primary, Symbol.Power).Named("Quit").OnClick(Farewell.Begin);
        return new Element
        {
            Plates.Frost(Palette.Scrim),
            new Dialog(Symbol.ExitToApp, Text("EXIT_TITLE"), Text("EXIT_MESSAGE"), stay, Focused(exit)),
        };
    }
}
