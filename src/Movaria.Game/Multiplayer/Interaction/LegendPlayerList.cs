using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>Who has which colour on the map. A click on a line leads to that player.</summary>
internal sealed class LegendPlayerList() : LegendTab(place: 1, Symbol.AccountMultiple)
{
    public override string TextKey => "MAP_PLAYERS";

    public override bool IsThere => GameStateManager.Mode is SessionGameState;

    public override Element Build() =>
        new Column(Space.Xs).Holding([.. GameHost.Current.Get<NetworkPlayerSpawner>().Players.Select(player => new LegendPlayerElement(player))]);

    private sealed class LegendPlayerElement : ClickControl
    {
        public LegendPlayerElement(NetworkPlayer player)
        {
            Name = $"Legend {player.Nickname.Value}";
            this.High(34).Pad(Space.S, 0);
            Add(
                new Row(12)
                {
                    (player.IsMine ? Symbol.Navigation : Symbol.Car).Icon(22, player.IsMine ? Palette.Paper : PlayerColours.Of(player.ColorCode)),
                    new Label(player.Nickname.Value, TypeScale.Body, Palette.Mist).Shrinking().AtMost(220),
                }.Packs(Align.Center)
            );
            // There is nothing to do with oneself.
            Inert = player.IsMine;
            Clicked += () => GameHost.Current.Get<Messenger>().Publish(Topics.Multiplayer.INTERACT_WITH_PLAYER_BUTTON, player);
        }

        protected override void Paint(Painter painter)
        {
            if (Hover.Value > 0)
                painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(28 * Hover.Value)), Corner.Small);
            PaintRing(painter, Corner.Small);
        }
    }
}
