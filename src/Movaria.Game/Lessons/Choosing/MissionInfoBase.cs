/*
 * Builds the panel that describes one lesson and holds its play button. UpdateMissionInfo refills
 * the words, while ShowPay writes the sum into a label that outlives the refilling, so a caller
 * needs both to bring the panel up to date. For a lesson that isn't locked, the subclass decides
 * through OpenState what the button does: the menu version checks the selected car against the
 * lesson, the one used after a lesson goes straight to driving. Mistake limits, star thresholds
 * and the rain bonus are read from the shared managers at the time of the call.
 */
using Movaria.Game.Cars;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>Beside the list: what the chosen lesson is about, what its stars ask for, what it pays, and the play button.</summary>
public abstract class MissionInfoBase : Panel
{
    private static readonly TextStyle TitleStyle = TypeScale.Title with { Size = 34 };

    private readonly Strings _strings;
    private readonly Column _words = new(10);
    /// <summary>
    /// One element kept across refills: Reward puts it into a new row, and ShowPay sets its text.
    /// </summary>
    private readonly Label _pay = new("", TypeScale.Figure) { Name = "Pay" };

    protected MissionInfoBase(Strings strings)
        : base(PanelLook.Solid)
    {
        _strings = strings;
        (Shadow, Solid, Tint) = (true, true, Palette.Ink);
        Add(new Column(14) { _words.Grows(), PlayButton }.Pad(Space.L));
    }

    public PlayMissionMultiStateButton PlayButton { get; } = new();

    /// <summary>That of the play button for a lesson that is open.</summary>
    protected abstract PlayMissionStates OpenState(UIMissionInfoData lesson);

    /// <param name="metres">The length of its route, once that is known.</param>
    public void UpdateMissionInfo(UIMissionInfoData data, float? metres)
    {
        var mission = data.Mission;
        bool isLocked = data.MissionState == MissionState.Locked;
        // While the length is still null the row holds the badge alone; calling again once the
        // route is known adds the distance.
        var facts = new Row(10)
        {
            new Badge(mission.Kind(_strings), mission.IsExam ? Palette.Amber : Palette.Signal),
            metres is { } length ? new Label(TripFormat.Distance(length, _strings), TypeScale.BodyStrong) : null,
        };
        _words.Clear();
        _words.Holding(
            MissionImage(mission.MissionImage),
            facts.Packs(Align.Center),
            new Label(_strings.Get(mission.TitleKey), TitleStyle).Wraps(2).Shrinking(),
            new Label(_strings.Get(mission.DescriptionKey), TypeScale.Body, Palette.Mist).Marked().Wraps(),
            new Divider().Gap(top: 2, bottom: 2)
        );
        _words.Holding([.. Goals(data)]);
        // The lock is tested first, because IsSpecialCar is also true for a locked lesson whose
        // car has yet to be lent.
        _words.Holding(
            isLocked ? Note(Symbol.Lock, _strings.Get("MISSION_LOCKED_NOTE"))
                : data.IsSpecialCar ? CarLent(mission)
                : CarRequired(mission.RequiredCarCategory),
            Reward(data)
        );
        // OpenState isn't asked about a locked lesson, so its overrides need no case for one.
        PlayButton.Show(isLocked ? PlayMissionStates.Locked : OpenState(data));
    }

    /// <param name="dayTime">The player's choice, which counts for a lesson that has no time of its own. Rain pays a little more.</param>
    public void ShowPay(UIMissionInfoData data, DayTime dayTime)
    {
        var mission = data.Mission;
        // The lesson's own time goes before the player's: one fixed to another time pays no bonus
        // even if the player picks Rain, and one fixed to Rain pays it whatever was picked. Exams
        // are left out.
        bool paysForRain = !mission.IsExam && (mission.DayTime ?? dayTime) == DayTime.Rain;
        int most = MissionManager.WithStars(mission.MaxCredits, stars: 3) + (paysForRain ? MissionsEconomyManager.Instance.GetWeatherBonus() : 0);
        // A prize is a fixed sum and shown bare; otherwise the figure is the ceiling for three
        // stars, plus any rain bonus, and is worded as "up to".
        _pay.Text = IsPrize(data)
            ? NumberFormatter.Format(MissionManager.FirstExamMoney)
            : _strings.Get("RESULT_REWARD_UP_TO", NumberFormatter.Format(most));
    }

    /// <summary>
    /// True for a locked exam as well; once passed, an exam shows ordinary pay.
    /// </summary>
    private static bool IsPrize(UIMissionInfoData data) => data is { Mission.IsExam: true, MissionState: not MissionState.Completed };

    // It takes whatever room the words leave, reaches to the panel's edges, and fades out under the title.
    private static Element MissionImage(string address)
    {
        // The panel pads its content by Space.L, so this inset leaves the photo one unit short of
        // the edge.
        const float ToEdge = 1 - Space.L;
        var image = new Element { new Photograph(address), new Shade(ShadeSide.Bottom, 0.55f, 255) }.With(frame => frame.ClipsChildren = true);
        return new Element { image.Pin(Anchor.Fill, left: ToEdge, top: ToEdge, right: ToEdge, bottom: -72) }.Grows();
    }

    private static Row Note(Symbol symbol, string text) =>
        new Row(Space.S) { symbol.Icon(18, Palette.Amber), new Label(text, TypeScale.Small, Palette.Amber).Marked().Wraps().Grows() }.Packs(
            Align.Center
        );

    private Row? CarRequired(CarCategory category) =>
        category == CarCategory.Default ? null : Note(Symbol.CarKey, _strings.Get("MISSION_CAR_REQUIRED", NameOf(category)));

    /// <summary>With its tier, which the list shows as a badge.</summary>
    private string NameOf(CarCategory category) =>
        _strings.Get(category.TextKey()) + (category.Tier() > 0 ? $" · {_strings.Get("CAR_TIER", category.Tier())}" : "");

    private Row CarLent(MissionConfiguration mission) => Note(Symbol.CarKey, _strings.Get("MISSION_CAR_LENT", mission.LentCarName));

    private IEnumerable<Element> Goals(UIMissionInfoData data)
    {
        var progress = ProgressionMissionManager.Instance;
        int allowed = data.Mission.IsExam ? progress.GetExamMaxMistakes() : progress.GetMissionMistakes();
        var thresholds = MissionsEconomyManager.Instance.GetStarsThresholds();
        for (int stars = 1; stars <= 3; stars++)
        {
            // Finds the largest number of mistakes that still earns this many stars, trying 0 to
            // allowed - 1. If StarsFor gave 3, 2, 2, 1, 1 with 5 allowed, the rows for one, two
            // and three stars would read 4, 2 and flawless. No match, or an allowance of 0, also
            // gives 0 and so the flawless text.
            int most = Enumerable.Range(0, allowed).LastOrDefault(mistakes => MissionManager.StarsFor(mistakes, allowed, thresholds) >= stars);
            string goal = most == 0 ? _strings.Get("MISSION_GOAL_FLAWLESS") : _strings.Get("MISSION_GOAL", most);
            yield return new Row(12)
            {
                new Stars(stars, 15),
                new Label(goal, TypeScale.Small).Wraps().Grows(),
                data.Stars >= stars ? Symbol.CheckBold.Icon(16, Palette.Go) : null,
            }.Packs(Align.Center);
        }
    }

    private Row Reward(UIMissionInfoData data)
    {
        bool isPrize = IsPrize(data);
        return new Row(Space.S)
        {
            new Label(_strings.Get("RESULT_REWARD"), TypeScale.Label, Palette.Mist).Grows(),
            isPrize ? CurrencyLook.Coins.Icon(20) : null,
            isPrize ? new Label($"{MissionManager.FirstExamCoins}", TypeScale.Figure).Named("PrizeCoins") : null,
            CurrencyLook.Money.Icon(20),
            _pay,
        }.Packs(Align.Center);
    }
}

/// <summary>In the menus the garage comes next, unless the selected car suits the lesson, or the lesson lends one.</summary>
public sealed class MainMenuMissionInfo(Strings strings) : MissionInfoBase(strings)
{
    /// <summary>
    /// Asks about a copy of the plan with this lesson in it, so that looking through the list
    /// leaves the shared plan as it is. Null means that the car lacks nothing.
    /// </summary>
    protected override PlayMissionStates OpenState(UIMissionInfoData lesson) =>
        MissionUtils.SelectedCarLacks(GameStateManager.Instance.Plan with { Mission = lesson.Mission.Place }) is null
            ? PlayMissionStates.Drive
            : PlayMissionStates.Select;
}

/// <summary>After a lesson the player drives on in the same car.</summary>
public sealed class GameplayMissionInfo(Strings strings) : MissionInfoBase(strings)
{
    protected override PlayMissionStates OpenState(UIMissionInfoData lesson) => PlayMissionStates.Drive;
}
