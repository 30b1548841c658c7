/*
 * Turns a shared graph into one person's pose, frame by frame. Callers set parameters and fire
 * triggers; Update then moves each layer's clock on, lets it change state, and blends its pose
 * over the layers before it. Each layer remembers its current state and, during a fade, the one it
 * came from. Phases count clip lengths, not seconds, so 1.5 is halfway through the second round.
 * The scratch poses belong to the thread and hold nothing between updates.
 */
using Movaria.People.Animation.Rig;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Animation.Playing;

/// <summary>
/// Plays a graph for one person. The game moves the person; clips never do (no root motion).
/// Not shared between threads, but different players may run in parallel.
/// </summary>
public sealed class AnimationPlayer
{
    /// <summary>
    /// Floats, bools and triggers share one numbering per graph, and a mere lookup of a new name
    /// takes a number. The graph can thus hold 32 distinct names before an index falls outside
    /// these arrays.
    /// </summary>
    private const int MaxParameters = 32;

    /// <summary>
    /// A ThreadStatic initializer would run for one thread only, so Update creates these on demand.
    /// </summary>
    [ThreadStatic]
    private static RigPose? _first,
        _second;

    private readonly AnimationGraph _graph;
    private readonly Running[] _layers;
    private readonly float[] _values = new float[MaxParameters];
    private readonly bool[] _triggers = new bool[MaxParameters];

    /// <summary>
    /// Previous is null unless a fade is under way. Fade counts seconds up to FadeLength.
    /// </summary>
    private sealed class Running
    {
        public State State = null!;
        public State? Previous;
        public float Phase,
            PreviousPhase,
            Fade,
            FadeLength,
            Weight;
    }

    /// <summary>
    /// Every layer needs at least one state. Weight is copied so that SetWeight changes this person
    /// and not the shared graph.
    /// </summary>
    public AnimationPlayer(AnimationGraph graph, float startPhase = 0)
    {
        _graph = graph;
        _layers = graph
            .Layers.Select(l => new Running
            {
                State = l.States[0],
                Phase = startPhase,
                Weight = l.Weight,
                FadeLength = 1,
                Fade = 1,
            })
            .ToArray();
    }

    public void Set(string parameter, float value) => _values[_graph.ParameterOf(parameter)] = value;

    public void Set(string parameter, bool value) => Set(parameter, value ? 1f : 0f);

    /// <summary>
    /// Lasts until the end of the next Update, whether or not a transition used it.
    /// </summary>
    public void Fire(string trigger) => _triggers[_graph.ParameterOf(trigger)] = true;

    public float Get(string parameter) => _values[_graph.ParameterOf(parameter)];

    public string StateOf(int layer) => _layers[layer].State.Name;

    /// <summary>Share of the current clip that has played; above 1 after it ended or looped.</summary>
    public float PhaseOf(int layer) => _layers[layer].Phase;

    public void SetWeight(int layer, float weight) => _layers[layer].Weight = weight;

    /// <summary>
    /// Ignores the transitions, and starts the state afresh even if it is already playing.
    /// </summary>
    public void Play(int layer, string state, float fade = .25f, float phase = 0) =>
        Start(
            _layers[layer],
            Array.Find(_graph.Layers[layer].States, s => s.Name == state) ?? throw new ArgumentException($"No state {state}"),
            fade,
            phase
        );

    /// <param name="bones">Fewer than all for people at a distance.</param>
    public void Update(float seconds, RigPose result, int bones = Bones.Count)
    {
        _first ??= new RigPose();
        _second ??= new RigPose();
        for (var i = 0; i < _layers.Length; i++)
        {
            var running = _layers[i];
            // Runs for hidden layers too, so their clocks and transitions go on. Advancing first
            // lets After see this frame's phase.
            Advance(running, seconds);
            Follow(_graph.Layers[i], running);
            if (running.Weight <= .001f)
                continue;
            if (running.State.Clips.Length == 0 && running.Previous == null)
                continue; // an empty state lets the layers below through
            var weight = running.Weight * Presence(running);
            if (weight <= .001f)
                continue;
            Draw(running, _first, _second, bones);
            // The bottom layer has nothing to blend with, so its mask and partial weight do not
            // count.
            if (i == 0)
            {
                Copy(_first, result, bones);
                continue;
            }
            var mask = _graph.Layers[i].Mask.Weights;
            result.Hips = Vector3.Lerp(result.Hips, _first.Hips, weight * mask[0]);
            for (var b = 0; b < bones; b++)
                if (mask[b] > 0)
                    result.Turns[b] = Toward(result.Turns[b], _first.Turns[b], weight * mask[b]);
        }
        // Cleared only after the loop, so that one trigger can move several layers.
        Array.Clear(_triggers);
    }

    private static void Copy(RigPose from, RigPose to, int bones)
    {
        Array.Copy(from.Turns, to.Turns, bones);
        to.Hips = from.Hips;
    }

    /// <summary>Fades a layer in and out around its empty state.</summary>
    private static float Presence(Running r)
    {
        // Between two states with clips this stays 1, because Draw does that crossfade itself.
        var t = Smooth(r.Fade / r.FadeLength);
        if (r.State.Clips.Length == 0)
            return 1 - t;
        return r.Previous is { Clips.Length: 0 } ? t : 1;
    }

    private void Draw(Running r, RigPose into, RigPose spare, int bones)
    {
        if (r.State.Clips.Length == 0)
        {
            Sample(r.Previous!, r.PreviousPhase, into, spare, bones);
            return;
        }
        Sample(r.State, r.Phase, into, spare, bones);
        if (r.Previous is not { Clips.Length: > 0 } || r.Fade >= r.FadeLength)
            return;
        // Spare now receives the old pose, so sampling a blended state needs a third one as
        // scratch.
        _third ??= new RigPose();
        Sample(r.Previous, r.PreviousPhase, spare, _third, bones);
        var t = Smooth(r.Fade / r.FadeLength);
        into.Hips = Vector3.Lerp(spare.Hips, into.Hips, t);
        for (var b = 0; b < bones; b++)
            into.Turns[b] = Toward(spare.Turns[b], into.Turns[b], t);
    }

    [ThreadStatic]
    private static RigPose? _third;

    private void Sample(State state, float phase, RigPose into, RigPose spare, int bones)
    {
        var (clip, next, t) = Pick(state);
        clip.Sample(phase * clip.Length, into, bones);
        if (t <= .001f)
            return;
        next.Sample(phase * next.Length, spare, bones);
        into.Hips = Vector3.Lerp(into.Hips, spare.Hips, t);
        for (var b = 0; b < bones; b++)
            into.Turns[b] = Toward(into.Turns[b], spare.Turns[b], t);
    }

    /// <summary>
    /// Stops at the last pair and clamps the share: with points 0, 1 and 3, a value of 5 gives the
    /// third clip alone.
    /// </summary>
    private (Clip Clip, Clip Next, float Share) Pick(State state)
    {
        if (state.BlendBy == null || state.Clips.Length == 1)
            return (state.Clips[0], state.Clips[0], 0);
        var value = _values[_graph.ParameterOf(state.BlendBy)];
        var i = 0;
        while (i < state.Points.Length - 2 && value > state.Points[i + 1])
            i++;
        return (state.Clips[i], state.Clips[i + 1], Math.Clamp((value - state.Points[i]) / (state.Points[i + 1] - state.Points[i]), 0, 1));
    }

    private void Advance(Running r, float seconds)
    {
        r.Phase += Step(r.State, seconds);
        if (r.Previous == null)
            return;
        r.PreviousPhase += Step(r.Previous, seconds);
        r.Fade += seconds;
        if (r.Fade >= r.FadeLength)
            r.Previous = null;
    }

    /// <summary>Blended clips share one phase, so that steps stay together while their lengths mix.</summary>
    private float Step(State state, float seconds)
    {
        if (state.Clips.Length == 0)
            return 0;
        var (clip, next, t) = Pick(state);
        // Clips of 1.2 and .8 seconds mixed evenly make a round of 1 second, so .1 seconds adds .1
        // to the phase.
        return seconds * state.Speed / float.Lerp(clip.Length, next.Length, t);
    }

    /// <summary>
    /// The first transition that passes every test wins, so their order is their priority. One from
    /// anywhere is skipped when its target is already playing, which keeps a repeated trigger from
    /// restarting it.
    /// </summary>
    private void Follow(Layer layer, Running running)
    {
        foreach (var way in layer.Transitions)
        {
            if (way.From != null && way.From != running.State.Name || way.From == null && way.To == running.State.Name)
                continue;
            if (way.Trigger != null && !_triggers[_graph.ParameterOf(way.Trigger)])
                continue;
            if (way.When is { } when && _values[_graph.ParameterOf(when.Name)] > .5f != when.Value)
                continue;
            if (way.After is { } after && running.Phase < after)
                continue;
            Start(running, Array.Find(layer.States, s => s.Name == way.To)!, way.Fade, 0);
            return;
        }
    }

    /// <summary>
    /// A fade that is interrupted loses its older state, as only two are kept. The minimum length
    /// avoids dividing by zero.
    /// </summary>
    private static void Start(Running running, State state, float fade, float phase)
    {
        (running.Previous, running.PreviousPhase) = (running.State, running.Phase);
        (running.State, running.Phase, running.Fade, running.FadeLength) = (state, phase, 0, MathF.Max(fade, .001f));
    }

    /// <summary>
    /// A quaternion and its negative are the same rotation; flipping the sign makes the blend take
    /// the shorter way.
    /// </summary>
    private static Quaternion Toward(Quaternion a, Quaternion b, float t) => Clip.Mix(a, Quaternion.Dot(a, b) < 0 ? -b : b, t);
}
