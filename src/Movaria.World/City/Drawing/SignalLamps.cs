/*
 * Carries the state of the traffic's signals over to the lenses and halos of the drawn signal
 * props. CityScene passes a chunk's props to Add, which keeps those with a signal together with
 * their junction, arm and left turn lane. Show then asks the traffic for the colours of each kept
 * signal and repaints only those that have changed. SwitchHalos puts the halos into the renderer
 * or takes them out, while Show goes on colouring them either way.
 */
using Movaria.City.Props;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.City.Drawing;

/// <summary>Lets traffic lights show what the traffic obeys.</summary>
public sealed class SignalLamps(Renderer renderer)
{
    // Enough to stand out in sunshine. With more, red looks pink.
    private const float Brightness = 3;

    private sealed record Lens(SignalColour Shows, int Row, Vector3 Tint, string MainSlot, string ArrowSlot);

    private sealed record Signal(PropPlacement Prop, DrawnObject Shown, Junction Junction, Arm Arm, TurnLane? Left)
    {
        /// <summary>
        /// Null until Show first paints the signal, so the first comparison there never matches.
        /// </summary>
        public (SignalColour Main, SignalColour Left)? Colours { get; set; }

        /// <summary>Lights nothing, but lets the colour be seen from afar in the dark.</summary>
        public LocalLight Halo { get; } =
            new()
            {
                Colour = Vector3.Zero,
                Direction = -Prop.Transform.Z.AsVector3(),
                Range = .1f,
                ConeAngle = 90,
                BeamTop = 0,
                Halo = .9f,
            };
    }

    private static readonly Lens[] Lenses =
    [
        new(SignalColour.Red, 2, new(1, .05f, .025f), "SignalRed", "ArrowRed"),
        new(SignalColour.Yellow, 1, new(1, .42f, .03f), "SignalAmber", "ArrowAmber"),
        new(SignalColour.Green, 0, new(.03f, .85f, .38f), "SignalGreen", "ArrowGreen"),
    ];

    private readonly List<Signal> _signals = [];
    private int _shownStep = -1;

    public void Show(TrafficWorld traffic)
    {
        // Colours are read once per traffic step, so further calls within the same step cost
        // nothing.
        if (_shownStep == traffic.Steps)
            return;
        _shownStep = traffic.Steps;
        foreach (var signal in _signals)
        {
            // Without a state the lenses keep what they last showed, and the next step asks again.
            if (traffic.SignalsAt(signal.Junction) is not { } state)
                continue;
            // An arm without a left turn lane counts as red for the left, so its red arrow follows
            // the main red.
            var now = (Main: state.ColourOf(signal.Arm), Left: signal.Left is null ? SignalColour.Red : state.ColourOf(signal.Left));
            if (signal.Colours == now)
                continue;
            signal.Colours = now;
            // It stays black if no lens shows the main colour.
            signal.Halo.Colour = Vector3.Zero;
            foreach (var lens in Lenses)
            {
                // The lenses differ in colour, so at most one matches: for green the halo moves to
                // row 0 of the model, put in the world by the placement's transform.
                if (now.Main == lens.Shows)
                    (signal.Halo.Colour, signal.Halo.Position) = (
                        lens.Tint,
                        Vector3.Transform(PropModels.LensOf(signal.Prop.Model, lens.Row), signal.Prop.Transform)
                    );
                signal.Shown.Glow(lens.MainSlot, now.Main == lens.Shows ? lens.Tint * Brightness : Vector3.Zero);
                // The arrow matters only while the main light is red.
                signal.Shown.Glow(lens.ArrowSlot, now.Main == SignalColour.Red && now.Left == lens.Shows ? lens.Tint * Brightness : Vector3.Zero);
            }
        }
    }

    internal void SwitchHalos(bool areOn)
    {
        foreach (var signal in _signals)
        {
            if (areOn)
                renderer.Add(signal.Halo);
            else
                renderer.Remove(signal.Halo);
        }
    }

    /// <summary>Takes note of a prop, if it is a light.</summary>
    internal void Add(PropPlacement prop, DrawnObject shown)
    {
        if (prop.Signal is not var (junction, arm))
            return;
        // Find gives null where no left turn leaves this arm, and Show relies on that.
        _signals.Add(
            new Signal(prop, shown, junction, arm, junction.Turns.Find(turn => turn.FromArm == arm && turn.Direction == TurnDirection.Left))
        );
        foreach (var lens in Lenses)
        {
            // Unlit lenses keep 7 % of their tint: red becomes (.07, .0035, .00175).
            shown.Change(lens.MainSlot, dark => dark with { Albedo = lens.Tint * .07f });
            shown.Change(lens.ArrowSlot, dark => dark with { Albedo = lens.Tint * .07f });
        }
    }
}
