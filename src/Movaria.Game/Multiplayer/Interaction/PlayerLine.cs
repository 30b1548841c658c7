using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>A player in a list, in his colour.</summary>
internal sealed class PlayerLine : ClickControl
{
    public PlayerLine(NetworkPlayer player, Action choose)
    {
        this.Pad(Space.S, 0);
        Add(
            new Row(12)
            {
                (player.IsMine ? Symbol.Navigation : Symbol.Car).Icon(22, player.IsMine ? Palette.Paper : PlayerColours.Of(player.ColorCode)),
                new Label(player.Nickname, TypeScale.BodyStrong).Shrinking().AtMost(220),
            }.Packs(Align.Center)
        );
        Clicked += choose;
    }

    protected override void Paint(Painter painter)
    {
        if (Hover.Value > 0)
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(28 * Hover.Value)), Corner.Small);
        PaintRing(painter, Corner.Small);
    }
}
