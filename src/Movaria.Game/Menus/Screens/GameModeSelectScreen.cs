using Movaria.Game.Menus.Parts;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Screens;

/// <summary>The modes for one player. It only names the next state; a later screen enters it.</summary>
public sealed class GameModeSelectScreen : BaseScreen
{
    public override Enum[] OpenedBy => [MainMenuScreen.Action.Singleplayer];

    protected override Element Build()
    {
        var cards = new Row(Space.L).Holding([.. GameStateManager.Instance.Offered.Select(Card)]);
        return Page("MODE_TITLE", cards.StaggerChildren(60, 0).AtMost(1500, 620)).Frosted();
    }

    private PhotoCard Card(BaseGameState mode)
    {
        var offer = mode.Card!;
        var caption = new Column(Space.S)
        {
            offer.Symbol.Icon(44, Palette.Signal).Aligned(Align.Start),
            new Label(Text(offer.TextKey), TypeScale.Hero with { Size = 60 }).Shrinking(),
            new Label(Text(offer.TextKey + "_NOTE"), TypeScale.Body).Wraps(2).With(note => note.MinHeight = 46),
        };
        var card = new PhotoCard(offer.Picture, caption.Pad(Space.Xl, Space.L)) { IsChosenByFocus = true }.Grows();
        return RegisterAction(mode.ID, card, () => GameStateManager.Instance.SetNextState(mode.Name));
    }
}
