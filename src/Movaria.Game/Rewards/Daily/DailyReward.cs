/*
 * Shows one day of the reward calendar: its number, a sign of the reward and its worth. The state
 * is fixed at construction; the constructor uses it for the content and Paint for the ground and
 * outline, which stand out on the active day. Sign, Worth and LookOf are static and need no
 * calendar day. They show a car by its picture and full name, and other rewards by their currency
 * and amount.
 */
using Movaria.Game.Cars;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Daily;

public enum DailyRewardState
{
    /// <summary>The day that is next.</summary>
    Active,
    Claimed,
    Inactive,
}

/// <summary>A day of the calendar.</summary>
public sealed class DailyReward : Element
{
    private readonly DailyRewardState _state;

    public DailyReward(DailyRewardData reward, int index, DailyRewardState state, Strings strings)
    {
        _state = state;
        // The index counts from 0, the days from 1.
        Name = $"Day {index + 1}";
        var head = new Label(
            strings.Get("DAILY_REWARD_DAY", index + 1),
            TypeScale.Label,
            state == DailyRewardState.Active ? Palette.Signal : Palette.Mist
        );
        Add(
            new Column(Space.S) { head.Centered(), Sign(reward, 62), Worth(reward, TypeScale.Figure) }
                .Packs(Align.Center, Justify.Between)
                .Pin(Anchor.Fill, Space.S, Space.M, Space.S, Space.M)
        );
        if (state == DailyRewardState.Claimed)
        {
            // The first child is the column added above. Only it fades, and the check mark added
            // next keeps its full strength.
            Children[0].Opacity = 0.35f;
            Add(Symbol.CheckBold.Icon(44, Palette.Go).Pin(Anchor.Center));
        }
    }

    /// <summary>What the day brings: banknotes, coins or the car itself.</summary>
    public static Element Sign(DailyRewardData reward, float size)
    {
        if (!reward.IsCar)
            return LookOf(reward).Icon(size);
        // The width follows from the height: a size of 62 gives about 141 by 62.
        var picture = new Picture(null).Size(size * 2.27f, size);
        // The icon arrives through a callback, so the picture starts empty.
        GameHost.Current.Get<DefaultCarIcons>().GetIcon(reward.RewardId, image => picture.Image = image);
        return picture;
    }

    /// <summary>
    /// The style applies to amounts only. A car's id must be known to CarsManager.
    /// </summary>
    public static Label Worth(DailyRewardData reward, TextStyle style) =>
        reward.IsCar
            ? new Label(CarsManager.Instance.GetVariation(reward.RewardId)!.Design.FullName, TypeScale.Subheading).Centered().Shrinking()
            : new Label(NumberFormatter.Format(reward.Amount), style, LookOf(reward).Color);

    public static CurrencyLook LookOf(DailyRewardData reward) => CurrencyLook.Of(reward.Currency);

    protected override void Paint(Painter painter)
    {
        bool isActive = _state == DailyRewardState.Active;
        painter.Fill(LocalBounds, (isActive ? Palette.Slate : Palette.Ink).WithAlpha(isActive ? (byte)245 : (byte)170), Corner.Medium);
        painter.Outline(LocalBounds, isActive ? Palette.Signal : Palette.Hairline, isActive ? 2 : 1, Corner.Medium);
    }
}
