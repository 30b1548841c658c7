namespace Movaria.Game.Rewards.Achievements;

/// <summary>A line of a leaderboard. As with <see cref="GoalTile"/>, keys and gamepad scroll the list with it.</summary>
internal sealed class ScoreLine : ClickControl
{
    public ScoreLine(Symbol symbol, string text, string score)
    {
        Add(
            new Row(Space.M)
            {
                symbol.Icon(26, Palette.Fog),
                new Label(text, TypeScale.BodyStrong).Shrinking().Grows(),
                new Label(score, TypeScale.Heading).Named("Score"),
            }.Packs(Align.Center)
        );
        this.Pad(Space.L, Space.M);
    }

    protected override void OnClick() { }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Ink.WithAlpha(180), Corner.Medium);
        painter.Outline(LocalBounds, Palette.Hairline, 1, Corner.Medium);
        PaintRing(painter, Corner.Medium);
    }
}
