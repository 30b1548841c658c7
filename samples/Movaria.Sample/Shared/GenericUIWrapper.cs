namespace Movaria.Sample.Shared;

/// <summary>The panels that all others use. They are there from the first scene to the last.</summary>
public sealed class GenericUIWrapper : Component
{
    [Inject]
    private UiRoot _root;

    public ErrorPanel ErrorPanel { get; } = new();

    public GenericDialogPanel GenericDialogPanel { get; } = new();

    public LoadingPanel LoadingPanel { get; } = new();

    public SignedOutPanel SignedOutPanel { get; } = new();

    public SignInPanel SignInPanel { get; } = new();

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        foreach (var panel in (SamplePanel[])[SignInPanel, SignedOutPanel, GenericDialogPanel, ErrorPanel])
            Put(Object, panel, ScreenDepth.Panel);
        Put(Object, LoadingPanel, ScreenDepth.Effect);
        _root.BackRequested += GoBack;
    }

    protected override void OnDestroyed() => _root.BackRequested -= GoBack;

    /// <summary>Gives a panel an object and a place over the screen.</summary>
    public static void Put(SceneObject parent, SamplePanel panel, ScreenDepth depth = ScreenDepth.Panel) =>
        parent.AddChild(panel.GetType().Name, home =>
        {
            home.Add(panel);
            home.Add(new Screen { Content = panel.View, Depth = depth });
        });

    private void GoBack() =>
        World.FindAll<PopupPanel>().Where(panel => panel.IsShown).MaxBy(panel => panel.View.Parent!.Children.ToList().IndexOf(panel.View))?.OnBack();
}
