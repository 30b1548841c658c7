using Movaria.Game.Driving.Keys;
using Movaria.Game.Texts;

namespace Movaria.Game.Hud.Hints;

/// <summary>One line of hints over the car's buttons, with the keys of the device in the player's hands.</summary>
internal sealed class HintLine(DrivingKeys keys) : HudPlate
{
    private const float DoneOpacity = 0.35f;

    private Element[] _items = [];
    private bool _isForPad;

    public Hint[]? Shown { get; private set; }

    /// <param name="hints">Null for none. The line is built anew only for another list.</param>
    public void Show(Hint[]? hints)
    {
        if (hints == Shown && _isForPad == keys.UsesPad)
            return;

        (Shown, _isForPad) = (hints, keys.UsesPad);
        FadeTo(hints is null ? 0 : 1, Tempo.Panel);
        if (hints is null)
            return;

        Clear();
        _items = Array.ConvertAll(hints, Describe);
        Visible = Array.Exists(_items, item => item.Visible);
        Add(new Row(Space.M).Holding(_items).Packs(Align.Center));
    }

    /// <summary>An item that has been done turns pale but keeps its place, so that the rest of the line doesn't jump.</summary>
    public void TickOff(int index) => _items[index].Opacity = DoneOpacity;

    private Element Describe(Hint hint)
    {
        // All directions of the stick are one thing to the player, also those in which he walks.
        bool isStick = _isForPad && hint.Actions.Any(action => DrivingBinding.Of(action).Pad.Axis == PadAxis.LeftX);
        var names = isStick ? ["LS"] : hint.Actions.Select(keys.NameOf);
        var caps = names.Where(name => name.Length > 0).Distinct().Select(name => new KeyCap(name)).ToList();
        return new Row(3) { Visible = caps.Count > 0 }
            .Holding([.. caps, Localized.Label(hint.TextKey, TypeScale.Small).Gap(left: 5)])
            .Packs(Align.Center);
    }
}
