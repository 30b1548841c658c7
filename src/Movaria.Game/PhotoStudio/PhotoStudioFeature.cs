/*
 * Registers a scene builder for each of the two studio maps, which differ only in model, set and
 * turn. A builder makes the model in the background, then Furnish puts the set, car, camera and
 * controls into the scene. The interface comes last because it is handed the components made
 * before it.
 */
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Controls;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.PhotoStudio.Sets;
using Movaria.Game.States;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.PhotoStudio;

/// <summary>The two scenes of the studio: the same controls, on different sets.</summary>
internal sealed class PhotoStudioFeature : Feature
{
    public override void AddAssets(Assets assets)
    {
        Add(PhotoStudioMaps.PHOTO_STUDIO_1, HallModel.Make, model => new HallSet { Model = model });
        Add(PhotoStudioMaps.PHOTO_STUDIO_2, TerraceModel.Make, model => new TerraceSet { Model = model }, TerraceSet.Turn);

        void Add(string name, Func<StudioModel> make, Func<StudioModel, StudioSet> build, float turn = 0) =>
            assets.Add<SceneBuilder>(name, async (scene, cancel) =>
            {
                var game = GameHost.Current;
                var model = await game.Dispatcher.InBackground(() =>
                {
                    // Only the model is made in here. The set and the scene's objects are created
                    // after the await.
                    var made = make();
                    KeptForms.Complete([.. made.Pieces], (key, form) => game.Get<Cache>().Get("studio", key, form));
                    return made;
                });
                Furnish(scene, build(model), turn);
            });
    }

    private static void Furnish(Scene scene, StudioSet set, float turn)
    {
        // The car's stand is a child of this root, so the turn carries set and car together. The
        // camera is an object of its own that follows the stand.
        var root = scene.Create("Set", made => made.Transform.Angles = new Vector3(0, turn, 0));
        root.Add(set);
        var stand = root.AddChild("Car");
        var spawner = stand.Add(new PhotoStudioCarSpawner());
        var car = stand.Add(new PhotoStudioCarControls { PhotoStudioCarSpawner = spawner });
        var camera = scene.Create("Camera");
        // Has to come before the lines below: it adds the Viewfinder and the
        // PhotoStudioCameraController that they fetch from the camera.
        StudioFraming.Furnish(camera, spawner, set);
        var taker = camera.Add(new PhotoStudioPictureTaker { Viewfinder = camera.GetRequired<Viewfinder>() });
        // The post-processing controls join the camera here. StudioFraming asks for them when a
        // car has spawned, so they must be in place before the first one.
        scene
            .Create("Controls")
            .Add(
                new PhotoStudioUI
                {
                    CarControls = car,
                    EnvironmentControls = root.Add(new PhotoStudioEnvironmentControls { Set = set }),
                    PostProcessingControls = camera.Add(new PhotoStudioPostProcessingControls()),
                    CameraController = camera.GetRequired<PhotoStudioCameraController>(),
                    PictureTaker = taker,
                }
            );
    }
}
