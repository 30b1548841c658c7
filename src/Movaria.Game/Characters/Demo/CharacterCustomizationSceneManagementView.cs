/*
 * Switches between the demo scenes by the keys 1 to 4. Each key leads through its public method to
 * one shared routine, which first checks that the scene exists in the assets and then either loads
 * it or logs an error and shows the popup.
 */
namespace Movaria.Game.Characters.Demo;

/// <summary>Goes from one of the <see cref="CharacterScenes"/> to another.</summary>
public sealed class CharacterCustomizationSceneManagementView : Component
{
    [Inject]
    private Assets _assets;

    [Inject]
    private Devices _devices;

    public string GameScene { get; init; } = CharacterScenes.Game;
    public string GenderScene { get; init; } = CharacterScenes.Gender;
    public string MaleScene { get; init; } = CharacterScenes.Male;
    public string FemaleScene { get; init; } = CharacterScenes.Female;

    /// <summary>Appears when a scene can't be loaded.</summary>
    public SceneObject? SceneMessagePopup { get; init; }

    public void ChangeGameScene() => Change(GameScene);

    public void ChangeGenderScene() => Change(GenderScene);

    public void CustomizeMaleScene() => Change(MaleScene);

    public void CustomizeFemaleScene() => Change(FemaleScene);

    protected override void OnFrame()
    {
        // The chain takes one key per frame; if two are pressed together, the lower digit wins.
        if (_devices.WasPressed(Key.Digit1))
            ChangeGameScene();
        else if (_devices.WasPressed(Key.Digit2))
            ChangeGenderScene();
        else if (_devices.WasPressed(Key.Digit3))
            CustomizeMaleScene();
        else if (_devices.WasPressed(Key.Digit4))
            CustomizeFemaleScene();
    }

    private void Change(string scene)
    {
        // Loaded just to learn whether the name is known; the handle is released on leaving the
        // method, and the world loads by name.
        using var found = _assets.Load<SceneBuilder>(scene);
        if (found.Value is not null)
        {
            World.LoadScene(scene).Forget();
            return;
        }

        Log.Error($"You need to add the scene '{scene}' to your build setings.");
        SceneMessagePopup.Alive?.Active = true;
    }
}
