using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Lessons.Results;

/// <summary>The instructor's notes on a run: each kind of mistake with advice, then what went well.</summary>
public sealed class DriveReport : Panel
{
    private static readonly Dictionary<string, DrivingAction[]> Remedies = new()
    {
        ["SEATBELT_PENALTY"] = [DrivingAction.SeatBelt],
        ["LOWBEAM_PENALTY"] = [DrivingAction.Lights],
        ["HIGHBEAM_PENALTY"] = [DrivingAction.Lights],
        ["BLINKER_PENALTY"] = [DrivingAction.BlinkerLeft, DrivingAction.BlinkerRight],
        ["BLINKER_LANE_PENALTY"] = [DrivingAction.BlinkerLeft, DrivingAction.BlinkerRight],
    };

    private readonly Strings _strings;

    public DriveReport(string title, MissionManager run, Strings strings)
        : base(PanelLook.Solid)
    {
        _strings = strings;
        Tint = Palette.Ink.WithAlpha(150);
        var mistakes = run.Scores.Where(score => score.Amount <= 0).GroupBy(score => score.Reason).Select(Mistake);
        var praise = run.Scores.Where(score => score.Amount > 0).GroupBy(score => score.Reason).Select(Praise);
        var notes = new Column(Space.Xs).Holding([.. mistakes.Concat(praise).Select(note => new Line { note })]);
        var heading = new Row(Space.S)
        {
            new Label(title, TypeScale.Heading).Shrinking().Grows(),
            new Label(strings.Get("RESULT_MISTAKES"), TypeScale.Label, Palette.Mist),
            new Label($"{run.MistakesMade}/{run.MistakesAllowed}", TypeScale.Figure, run.HasFailed ? Palette.Brake : Palette.Paper),
        };
        var list = new ScrollView { ShowsBar = run.MistakesMade > 0 }.Holding(notes.StaggerChildren(0, 16, 0.3f));
        int forgiven = run.Scores.Count(score => score.Amount < 0) - run.MistakesMade;
        var body = new Column(12)
        {
            heading.Packs(Align.Center),
            forgiven > 0 ? new Label(strings.Get("RESULT_FORGIVEN", forgiven), TypeScale.Small, Palette.Mist).Named("Forgiven").Wraps() : null,
        };
        // Forgiven mistakes are still listed, and so is what cost nothing.
        if (run is { MistakesMade: 0, HasFailed: false } && !run.Scores.Any(score => score.Amount <= 0))
            body.Holding(Flawless().Grows(), list.With(praised => praised.MaxHeight = 132));
        else
            body.Add(list.Grows());
        Add(body.Pad(Space.L, 20));
    }

    private static Panel Note(Icon sign, string what, string? advice, params Element?[] more)
    {
        var words = new Column(0)
        {
            new Label(what, TypeScale.Subheading).Shrinking(),
            advice is null ? null : new Label(advice, TypeScale.Small, Palette.Mist).Wraps(),
        };
        var row = new Row(12) { sign, words.Grows() }.Holding(more);
        return new Panel(PanelLook.Veil) { Edge = false }
            .Holding(row.Packs(Align.Center))
            .Pad(14, 6);
    }

    private Column Flawless() =>
        new Column(6)
        {
            Symbol.CheckDecagram.Icon(84, Palette.Go).EnterFrom(0, -40, 0.5f),
            new Label(_strings.Get("RESULT_FLAWLESS"), TypeScale.Heading).Shrinking(),
            new Label(_strings.Get("RESULT_FLAWLESS_NOTE"), TypeScale.Body, Palette.Mist).Centered().Wraps(),
        }.Packs(Align.Center, Justify.Center);

    private Element Mistake(IGrouping<string, Score> same)
    {
        var keys = GameHost.Current.Get<DrivingKeys>();
        string advice = $"ADVICE_{same.Key}";
        int cost = -same.Sum(score => score.Amount);
        return Note(
                cost > 0 ? Symbol.AlertOctagon.Icon(24, Palette.Amber) : Symbol.InformationOutline.Icon(24, Palette.Mist),
                Counted(same),
                _strings.Has(advice) ? _strings.Get(advice) : null,
                [
                    .. Remedies.GetValueOrDefault(same.Key, []).Select(action => new KeyCap(keys.NameOf(action))),
                    cost > 0 && !MissionManager.PaysPrize ? new Label($"−{cost}", TypeScale.Figure, Palette.Amber).RightAligned().Wide(52) : null,
                ]
            )
            .Named($"Mistake:{same.Key}");
    }

    private Element Praise(IGrouping<string, Score> same)
    {
        int paid = MissionManager.PaysPrize ? 0 : same.Sum(score => score.Paid);
        return new Row(14)
        {
            Symbol.CheckBold.Icon(20, Palette.Go),
            new Label(Counted(same), TypeScale.Body, Palette.Mist).Shrinking().Grows(),
            paid > 0 ? new Label($"+{paid}", TypeScale.BodyStrong, Palette.Go) : null,
        }
            .Packs(Align.Center)
            .Pad(Space.M, 6, 14, 0);
    }

    private string Counted(IGrouping<string, Score> same) => _strings.Get(same.Key) + (same.Count() > 1 ? $"  ×{same.Count()}" : "");

    /// <summary>It takes the focus so that the list scrolls without a mouse.</summary>
    private sealed class Line : Element
    {
        public override bool Focusable => true;

        protected override void OnFocus(bool focused) => Invalidate();

        protected override void PaintOver(Painter painter)
        {
            if (Root?.Focus is { RingVisible: true } focus && focus.Current == this)
                painter.Outline(LocalBounds, Palette.Signal, 2, Corner.Small);
        }
    }
}
