using Movaria.Rendering.Scene;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.City.Drawing;

/// <summary>Lets traffic lights and level crossings show what the traffic obeys.</summary>
public sealed class SignalLamps
{
    private sealed record Lens(SignalColour Shows, Vector3 Tint, string MainSlot, string ArrowSlot);

    private sealed record Signal(DrawnObject Shown, Junction Junction, Arm Arm, TurnLane? Left)
    {
        public (SignalColour Main, SignalColour Left)? Colours { get; set; }
    }

    private static readonly Lens[] Lenses =
    [
        new(SignalColour.Red, new(1, .05f, .025f), "SignalRed", "ArrowRed"),
        new(SignalColour.Yellow, new(1, .42f, .03f), "SignalAmber", "ArrowAmber"),
        new(SignalColour.Green, new(.03f, .85f, .38f), "SignalGreen", "ArrowGreen"),
    ];

    private readonly List<Signal> _signals = [];
    private readonly List<(DrawnObject Shown, bool IsClosed)> _barriers = [];

    public void Show(TrafficWorld traffic)
    {
        foreach (var (shown, isClosed) in _barriers)
            shown.Visible = isClosed == traffic.TrainPasses;
        foreach (var signal in _signals)
        {
            if (traffic.SignalsAt(signal.Junction) is not { } state)
                continue;
            var now = (Main: state.ColourOf(signal.Arm), Left: signal.Left is null ? SignalColour.Red : state.ColourOf(signal.Left));
            if (signal.Colours == now)
                continue;
            signal.Colours = now;
            foreach (var lens in Lenses)
            {
                signal.Shown.Glow(lens.MainSlot, now.Main == lens.Shows ? lens.Tint * 6 : Vector3.Zero);
                // The arrow matters only while the main light is red.
                signal.Shown.Glow(lens.ArrowSlot, now.Main == SignalColour.Red && now.Left == lens.Shows ? lens.Tint * 6 : Vector3.Zero);
            }
        }
    }

    /// <summary>Takes note of a prop, if it is a light or a barrier.</summary>
    internal void Add(PropPlacement prop, DrawnObject shown)
    {
        if (prop.Model is "Barrier" or "BarrierClosed")
            _barriers.Add((shown, prop.Model == "BarrierClosed"));
        if (prop.Signal is not var (junction, arm))
            return;
        _signals.Add(new Signal(shown, junction, arm, junction.Turns.Find(turn => turn.FromArm == arm && turn.Direction == TurnDirection.Left)));
        foreach (var lens in Lenses)
        {
            shown.Change(lens.MainSlot, dark => dark with { Albedo = lens.Tint * .07f });
            shown.Change(lens.ArrowSlot, dark => dark with { Albedo = lens.Tint * .07f });
        }
    }
}
