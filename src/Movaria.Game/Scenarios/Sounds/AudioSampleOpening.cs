using Movaria.Engine.Playing;

namespace Movaria.Game.Scenarios.Sounds;

/// <summary>The sounds alone, without the rest of the game.</summary>
public sealed class AudioSampleOpening : Opening
{
    internal const string Scene = "Scenarios/AudioSample";

    public override Task Open(GameHost game) => game.World.LoadScene(Scene);

    internal static Task Build(Scene scene, CancellationToken cancel)
    {
        scene.Create("Ears").Add(new Viewpoint());
        var targets = new AudioTargetsController();
        scene.Create("Places", places =>
        {
            places.Add(targets);
            foreach (var place in (Vector3[])[new(-8, 0, 4), new(0, 0, 12), new(8, 0, 4)])
                places.AddChild("Place", at: Pose.At(place));
        });
        var voice = new Voice();
        scene.Create("Own source").Add(voice);
        scene.Create("Cards").Add(new SampleSceneManager { Targets = targets, CustomAudioSource = voice });
        return Task.CompletedTask;
    }
}
