/*
 * Draws one lesson as a clickable row and rebuilds that row when its look changes. UpdateGraphics
 * makes the children from Data, IsChosen and _looksLocked; Paint adds the background, the hover
 * tint and the glow. To show a lesson being opened, PrepareGraphicsForUnlockAnimation puts the
 * lock on first, and PlayUnlockAnimation then takes it off once the line has filled.
 */
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>A lesson in the list: its number, its name, and its stars or a lock.</summary>
public sealed class UIMissionCard : ClickControl
{
    private static readonly Motion FillLine = new(1.5f, Ease.Linear);

    private readonly ImagesSequenceFill _progressLine = new(new(new(0, 1), new(1, 1), 6), new(new(1, 1), new(1, 0.5f)));

    private readonly Strings _strings;
    private readonly AnimatedValue _progress,
        _glow;
    /// <summary>
    /// What the card shows, which may differ from Data.MissionState: an open lesson can still wear
    /// its lock until the animation takes it off.
    /// </summary>
    private bool _looksLocked;

    public UIMissionCard(UIMissionInfoData data, Strings strings)
    {
        (Data, _strings) = (data, strings);
        (_progress, _glow) = (new(this, 0, _progressLine.SetFillPercentage), new(this, 0));
        _looksLocked = data.MissionState == MissionState.Locked;
        Name = $"Lesson{data.Mission.Place}";
        Height = 50;
        UpdateGraphics();
    }

    public UIMissionInfoData Data { get; }

    public bool IsChosen
    {
        get;
        set
        {
            // MissionSelector sets this on all its cards at each choice; the early return spares
            // rebuilding those that stay as they were.
            if (field == value)
                return;
            field = value;
            UpdateGraphics();
        }
    }

    /// <summary>Keys and gamepad come back to the list where they left it.</summary>
    public override bool Focusable => IsChosen;

    protected override float Overhang => 48;

    protected override bool LeavesConfirmKey => IsChosen;

    public void PrepareGraphicsForUnlockAnimation()
    {
        _looksLocked = true;
        UpdateGraphics();
    }

    /// <summary>A line fills along its foot and up to the lock, which gives way in a flash.</summary>
    public void PlayUnlockAnimation()
    {
        _progress.To(1, FillLine);
        // Waits exactly as long as the fill takes, 1.5 seconds, so that the lock goes when the
        // line is full.
        this.After(FillLine.Seconds, _ =>
        {
            _looksLocked = false;
            UpdateGraphics();
            _progressLine.FadeTo(0, Tempo.Slow);
            _glow.Jump(1);
            _glow.To(0, Tempo.Slow);
            Root?.Play(UiCue.Toggle);
        });
    }

    protected override void Paint(Painter painter)
    {
        if (_glow.Value > 0)
            painter.Glow(LocalBounds, Palette.Signal.WithAlpha((byte)(200 * _glow.Value)), Corner.Small, 18);
        painter.Fill(LocalBounds, IsChosen ? Palette.Signal : Palette.Slate.WithAlpha(215), Corner.Small);
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(22 * Hover.Value)), Corner.Small);
        PaintRing(painter, Corner.Small);
    }

    private void UpdateGraphics()
    {
        // A chosen card writes its number and title in Ink. Otherwise the number is Fog, and the
        // title is Paper for an open lesson but Fog for a locked look.
        var quiet = IsChosen ? Palette.Ink : Palette.Fog;
        var ink = IsChosen || _looksLocked ? quiet : Palette.Paper;
        Element number = Data.Mission.IsExam
            ? (Data.MissionState == MissionState.Completed ? Symbol.CardAccountDetails : Symbol.School).Icon(24, IsChosen ? quiet : Palette.Amber)
            : new Label($"{Data.Mission.Place:00}", TypeScale.Figure, quiet);
        var row = new Row(12)
        {
            number,
            new Label(_strings.Get(Data.Mission.TitleKey), TypeScale.Subheading, ink).Shrinking().Grows(),
            Data.IsSpecialCar ? Symbol.CarKey.Icon(20, IsChosen ? quiet : Palette.Amber).Named("SpecialCar") : null,
            Data.Mission.HasTrailer ? Symbol.TruckTrailer.Icon(20, quiet).Named("Trailer") : null,
            new CarCarouselTiers(_strings, Data.Mission.RequiredCarCategory),
            _looksLocked ? Symbol.Lock.Icon(20, quiet) : EarnedStars(),
        };
        Clear();
        Add(row.Packs(Align.Center).Pad(14, 0));
        // The same element goes back in after Clear, so a rebuild during the animation keeps the
        // line and its fill.
        Add(_progressLine);
        Invalidate();
    }

    private Row EarnedStars()
    {
        var (earned, hollow) = IsChosen ? (Palette.Ink, Palette.Ink.WithAlpha(50)) : (Palette.Amber, Palette.Paper.WithAlpha(45));
        // Stars count from 0 here: with 2 earned, 0 and 1 get the full colour and 2 the pale one.
        return new Row(1).Holding([.. Enumerable.Range(0, 3).Select(star => Symbol.Star.Icon(18, star < Data.Stars ? earned : hollow))]);
    }
}
