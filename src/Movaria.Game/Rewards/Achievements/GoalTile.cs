/*
 * Lays out one goal as a symbol on a plate, the task, and a foot with progress or the note that it
 * is reached, followed by the rewards. The constructor takes all figures once and keeps only
 * _isReached, from which Paint picks fill and outline. New progress therefore needs a new tile.
 */
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Achievements;

/// <summary>Something to reach. It does nothing when pressed, but keys and gamepad scroll the list with it.</summary>
internal sealed class GoalTile : ClickControl
{
    private readonly bool _isReached;

    /// <param name="textKey">Tells the player what to do; {0} is the goal.</param>
    public GoalTile(Symbol symbol, string textKey, double now, double goal, bool isReached, Strings strings, int money = 0, int coins = 0)
    {
        _isReached = isReached;
        string figure = Figure(goal);
        // The figures stop at the goal, but the bar gets the plain quotient: 12 of 10 reads 10 /
        // 10, while the bar is given 1.2.
        var foot = new Row(Space.S)
        {
            isReached
                ? new Label(strings.Get("GOAL_REACHED"), TypeScale.Small, Palette.Signal).Grows()
                : new ProgressBar((float)(now / goal), Palette.Signal).Grows(),
            isReached ? null : new Label($"{Figure(Math.Min(now, goal))} / {figure}", TypeScale.Small, Palette.Mist),
            Amount(CurrencyLook.Money, money),
            Amount(CurrencyLook.Coins, coins),
        };
        var sign = Plates.Banner(isReached ? Palette.Signal : Palette.Paper.WithAlpha(20));
        sign.Holding(symbol.Icon(26, isReached ? Palette.Ink : Palette.Fog).Pin(Anchor.Center));
        Add(
            new Row(Space.M)
            {
                sign.Size(50, 44),
                new Column(Space.S)
                {
                    new Label(strings.Get(textKey, figure), TypeScale.BodyStrong, isReached ? Palette.Paper : Palette.Mist).Wraps(),
                    foot.Packs(Align.Center),
                }.Grows(),
            }.Packs(Align.Center)
        );
        this.Pad(Space.M, 18);
    }

    protected override void OnClick() { }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Ink.WithAlpha(_isReached ? (byte)210 : (byte)150), Corner.Medium);
        painter.Outline(LocalBounds, _isReached ? Palette.Signal.WithAlpha(90) : Palette.Hairline, 1, Corner.Medium);
        PaintRing(painter, Corner.Medium);
    }

    /// <summary>
    /// The cast cuts the fraction off instead of rounding, so 9.9 of 10 reads 9 and the goal does
    /// not appear before it is met.
    /// </summary>
    private static string Figure(double value) => NumberFormatter.Format((int)value);

    /// <summary>
    /// Gives null for 0, so a goal without this reward shows no icon and no zero.
    /// </summary>
    private static Row? Amount(CurrencyLook look, int amount) =>
        amount == 0 ? null : new Row(Space.Xs) { look.Icon(15), new Label(Figure(amount), TypeScale.Small) }.Packs(Align.Center);
}
