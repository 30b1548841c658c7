using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Tutorial.Objectives;

/// <summary>One line of the list: what to do, with which key, and what it pays.</summary>
public sealed class TutorialObjective : Element, ITicker
{
    private const float CheckmarkAnimationDuration = 0.5f,
        ObjectiveCompletedOpacity = 0.5f,
        MarkSize = 20;

    private readonly DrivingKeys _keys;
    private readonly DrivingAction[] _actions;
    private readonly Label _text;
    private readonly Row _caps = new(Space.Xs),
        _reward;
    private float _elapsed;
    private (bool Pad, bool Lever)? _shown;

    public TutorialObjective(TutorialObjectiveType type, string textKey, int rewardAmount, DrivingKeys keys, params DrivingAction[] actions)
    {
        (TutorialObjectiveType, Name, _keys, _actions) = (type, $"{type}Objective", keys, actions);
        _text = Localized.Label(textKey, TypeScale.BodyStrong).Wraps();
        _reward = new Row(Space.Xs) { CurrencyLook.Money.Icon(16), new Label(NumberFormatter.Format(rewardAmount), TypeScale.Small, Palette.Mist) };
        Add(
            new Row(10) { new Element().Wide(MarkSize), _text.Grows(), _caps.Packs(Align.Center), _reward.Packs(Align.Center).Wide(56) }
                .Packs(Align.Center)
                .Pad(0, 5)
        );
        MinHeight = 34;
    }

    public TutorialObjectiveType TutorialObjectiveType { get; }

    /// <summary>What to press with a clutch and a gear stick, if that takes other keys.</summary>
    public DrivingAction[]? Manual { get; init; }

    public bool Completed { get; private set; }

    /// <summary>The one that the learner is asked for now. Only it names its keys.</summary>
    public bool IsNext
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            _text.Color = value ? Palette.Signal : Palette.Paper;
            Invalidate();
        }
    }

    /// <summary>Where its money begins to fly.</summary>
    internal Element Reward => _reward;

    private float Fill => MathF.Min(1, _elapsed / CheckmarkAnimationDuration);

    /// <summary>Back to the look of something that is still to be done.</summary>
    public void Setup()
    {
        (Completed, _elapsed, Opacity) = (false, 0, 1);
        Invalidate();
    }

    /// <summary>A second call does nothing.</summary>
    public void Complete()
    {
        if (Completed)
            return;

        (Completed, IsNext) = (true, false);
        Root?.AddTicker(this);
    }

    bool ITicker.Tick(float seconds)
    {
        if (!Completed)
            return false;

        _elapsed += seconds;
        Invalidate();
        if (Fill < 1)
            return true;

        this.FadeTo(ObjectiveCompletedOpacity, Tempo.Panel);
        return false;
    }

    /// <summary>Names the keys of the device that is in the player's hands, for the gearbox in his car.</summary>
    internal void ShowKeys(bool hasManualGearbox)
    {
        if (_shown == (_keys.UsesPad, hasManualGearbox) && _caps.Visible == IsNext)
            return;

        (_shown, _caps.Visible) = ((_keys.UsesPad, hasManualGearbox), IsNext);
        _caps.Clear();
        foreach (string name in (hasManualGearbox ? Manual ?? _actions : _actions).Select(_keys.NameOf).Where(name => name.Length > 0).Distinct())
            _caps.Add(new KeyCap(name));
    }

    protected override void Paint(Painter painter)
    {
        var mark = SkiaSharp.SKRect.Create(0, (Bounds.Height - MarkSize) / 2, MarkSize, MarkSize);
        painter.Outline(mark, IsNext ? Palette.Signal : Palette.Fog, 1.5f, Corner.Small);
        if (!Completed)
            return;

        // The tick is drawn from left to right, and then the line through the words.
        painter.Canvas.Save();
        painter.Canvas.ClipRect(mark with { Right = mark.Left + MarkSize * Fill });
        painter.Fill(mark, Palette.Go, Corner.Small);
        painter.Icon(Symbol.CheckBold, mark, Palette.Ink);
        painter.Canvas.Restore();
    }

    protected override void PaintOver(Painter painter)
    {
        if (!Completed)
            return;

        float from = MarkSize + 10;
        painter.Line(from, Bounds.Height / 2, from + _text.Desired.Width * Fill, Bounds.Height / 2, Palette.Mist, 1.5f);
    }
}
