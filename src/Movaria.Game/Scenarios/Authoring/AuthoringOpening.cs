/*
 * Adds a panel of buttons to the driving scene, which the base class opens first. The tools sit on
 * one object or its children, and each does its work only when its button is pressed, on whatever
 * the world and the text fields hold at that moment. Saving the picture, the driver's view and the
 * bundle tool run on as tasks that nobody here waits for.
 */
using Movaria.Game.Navigation;
using Movaria.Game.Scenarios.Driving;
using Movaria.Modelling;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Tools for those who build content, beside a car that drives.</summary>
public sealed class AuthoringOpening : PlugAndPlayOpening
{
    public override async Task Open(GameHost game)
    {
        await base.Open(game);
        var tools = game.World.Create("Authoring");
        var interior = tools.Add(new ActivateInteriorCameraForIK());
        var drivers = tools.Add(new ActivateInteriorMesh());
        var installer = new AABInstaller(game.Log);
        var eye = tools.AddChild("Map camera", at: Pose.At(new Vector3(0, 60, 0), new Vector3(90, 0, 0)));
        eye.Tag = Tag.TopCamera;
        var picture = eye.Add(new SaveRenderTexture());
        var arrow = new MeshBuilder();
        arrow.Triangle("Marking", new(2, 2, 0), new(-2, 2, 0), new(0, -3, 0));
        // The arrow's tip is 3 below its middle, so at this height it just touches the ground
        // level of 0.
        var start = tools.AddChild("Start", at: Pose.At(new Vector3(0, 3, 0)));
        start.Add(new MeshView { Mesh = arrow.Mesh });
        start.Add(new MinimapIcon());
        // The fields are kept in variables because the click handlers below read their text.
        var bundle = new TextField(placeholder: "App bundle", maxLength: 400).Named("BundlePath");
        var tool = new TextField(placeholder: "Bundle tool", maxLength: 400).Named("BundleTool");
        var chosen = new TextField(placeholder: "Object", maxLength: 100).Named("Chosen");
        // The answer of InstallAAB is dropped here, so the log alone tells whether the paths were
        // wrong, the tool took too long or could not be started.
        tools.Add(
            new Screen
            {
                Content = new Column(Space.S)
                {
                    new Button("Driver's view").Named("ActivateInterior").OnClick(() => interior.Activate().Forget()),
                    new Button("Only the driver").Named("ActivateMesh").OnClick(drivers.ActivateMesh),
                    new Button("Save the map's picture").Named("BakeTexture").OnClick(() => picture.BakeTexture().Forget()),
                    chosen,
                    new Button("Its place to its children").Named("NormalizePosition").OnClick(() => Normalize(NormalizeTransform.NormalizePosition)),
                    new Button("Its size to its children").Named("NormalizeScale").OnClick(() => Normalize(NormalizeTransform.NormalizeScale)),
                    bundle,
                    tool,
                    new Button("Install the bundle").Named("InstallAAB").OnClick(() => installer.InstallAAB(bundle.Text, tool.Text).Forget()),
                }
                    .Wide(260)
                    .Pin(Anchor.TopLeft, left: Space.L, top: Space.L),
            }
        );

        // Looks the object up anew by the typed name at each press, so one that was created or
        // renamed since is found too. Without a match nothing is changed.
        void Normalize(Action<SceneObject> change)
        {
            if (game.World.FindObject(chosen.Text) is { } parent)
                change(parent);
            else
                game.Log.Warning($"There is no object \"{chosen.Text}\"");
        }
    }
}
