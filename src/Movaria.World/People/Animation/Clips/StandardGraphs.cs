/*
 * Builds a new graph on each call out of clips looked up by name, and leaves the playing to
 * AnimationPlayer. A pedestrian gets two layers: one walking state blended by speed, and gestures
 * laid over it. The driver in the garage has a single layer, where a trigger starts a reaction
 * from any other state and After transitions lead it back to "idle". The first state listed in a
 * layer is the one a player begins in.
 */
using Movaria.People.Animation.Playing;

namespace Movaria.People.Animation.Clips;

/// <summary>Ready-made sets of states for the people of the game.</summary>
public static class StandardGraphs
{
    /// <summary>Walks by "speed" in metres a second; gestures by trigger: "wave", "talk", "startled"...</summary>
    public static AnimationGraph Pedestrian(ClipLibrary clips) =>
        new(
            new Layer(
                "Legs",
                [
                    new State("move", clips["idle"], clips["stroll"], clips["walk"], clips["brisk"], clips["run"])
                    {
                        // Points pair with the clips by position and must rise. At 1.5 the pose
                        // lies between walk and brisk, with (1.5 - 1.32) / .43, about 42%, of
                        // brisk.
                        BlendBy = "speed",
                        Points = [0, 1, 1.32f, 1.75f, 3.7f],
                    },
                ],
                []
            ),
            Gestures(clips, ["wave", "talk", "startled", "phone", "clap", "thumbs-up", "look-around"])
        );

    /// <summary>The driver beside a car. "bought", "tuned", "too-expensive" make him react.</summary>
    public static AnimationGraph Garage(ClipLibrary clips) =>
        new(
            new Layer(
                "Body",
                [
                    new State("idle", clips["idle"]),
                    new State("proud", clips["idle-proud"]),
                    new State("crossed", clips["idle-arms-crossed"]),
                    new State("cheer", clips["cheer"]),
                    new State("thumbs", clips["thumbs-up"]),
                    new State("shrug", clips["startled"]),
                    new State("look", clips["look-around"]),
                ],
                [
                    new Transition(null, "cheer") { Trigger = "bought", Fade = .15f },
                    new Transition(null, "thumbs") { Trigger = "tuned", Fade = .2f },
                    new Transition(null, "shrug") { Trigger = "too-expensive", Fade = .12f },
                    new Transition("cheer", "proud") { After = .92f },
                    new Transition("thumbs", "idle") { After = .9f },
                    new Transition("shrug", "crossed") { After = .92f },
                    new Transition("idle", "look") { After = 2.4f, Fade = .4f },
                    new Transition("look", "idle") { After = .94f, Fade = .3f },
                    new Transition("proud", "idle") { After = 2, Fade = .5f },
                    new Transition("crossed", "idle") { After = 2, Fade = .5f },
                ]
            )
        );

    /// <summary>
    /// Each name serves as clip, state and trigger at once. The empty "none" stands first so that
    /// the layer starts out invisible. Looping clips leave after two rounds, others at 92% of their
    /// length.
    /// </summary>
    private static Layer Gestures(ClipLibrary clips, string[] names) =>
        new(
            "Gestures",
            [new State("none"), .. names.Select(n => new State(n, clips[n]))],
            [
                .. names.Select(n => new Transition(null, n) { Trigger = n, Fade = .2f }),
                .. names.Select(n => new Transition(n, "none") { After = clips[n].Loops ? 2 : .92f, Fade = .25f }),
            ]
        )
        {
            // Hips and legs stay with the walk, while the spine takes half of the gesture.
            Mask = BodyMask.UpperBody,
        };
}
