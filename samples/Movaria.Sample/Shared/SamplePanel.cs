using Movaria.Game.Online.Accounts;

namespace Movaria.Sample.Shared;

/// <summary>
/// A part of the sample's screen. What it shows exists as soon as it is made, so that a scene can arrange it; what it does
/// begins on an object.
/// </summary>
public abstract class SamplePanel : Component
{
    [Inject]
    private ILoginModule _loginModule;

    public abstract Element View { get; }

    protected ILoginModule LoginModule => _loginModule;

    /// <summary>The signed-in user's id; empty without one.</summary>
    protected string MyId => _loginModule.LoginData?.UserData?.UserId ?? "";

    /// <summary>Dialog, error panel and loading indicator, which all parts have in common.</summary>
    protected GenericUIWrapper Shared => World.Find<GenericUIWrapper>()!;

    /// <summary>A part with its heading.</summary>
    protected static Panel Group(string heading, params ReadOnlySpan<Element?> content) =>
        new Panel(PanelLook.Veil).Holding(new Column(Space.S) { new Label(heading, TypeScale.Label, Palette.Signal) }.Holding(content)).Pad(Space.M);

    /// <summary>
    /// Shows that work is going on. If it fails, the user reads where and why; if this part has gone meanwhile, nobody needs
    /// to know.
    /// </summary>
    protected async Task Try(string className, string methodName, Func<Task> work)
    {
        Shared.LoadingPanel.Show();
        try
        {
            await work();
        }
        catch (OperationCanceledException)
        {
            // Whoever wanted it isn't there any more.
        }
        catch (Exception e)
        {
            Log.Error(e, $"{className}.{methodName}");
            Shared.ErrorPanel.ShowMessage(className, methodName, e);
        }
        finally
        {
            Shared.LoadingPanel.Hide();
        }
    }
}

/// <summary>Lies over everything else while it is shown. Hidden it still hears what happens.</summary>
public abstract class PopupPanel : SamplePanel
{
    private readonly Panel _frame = new(PanelLook.Solid) { Shadow = true, Solid = true };

    protected PopupPanel(float width = 520) =>
        View = new Element { Visible = false, IsModal = true }.Holding(Ground, _frame.Pad(Space.L).Wide(width).Pin(Anchor.Center));

    public sealed override Element View { get; }

    public bool IsShown { get; private set; }

    /// <summary>Darkens what is below, and keeps clicks from it.</summary>
    protected Panel Ground { get; } = Plates.Frost(Palette.Scrim);

    /// <summary>Escape, the gamepad's B or a right click.</summary>
    public virtual void OnBack() => Hide();

    protected void Fill(Element content) => _frame.Add(content);

    protected void Appear()
    {
        IsShown = true;
        (View.Visible, View.IsModal, View.Inert, View.Opacity) = (true, true, false, 0);
        // The last one that was shown lies on top.
        View.Parent?.Add(View);
        View.FadeTo(1, Tempo.Panel);
    }

    protected void Hide()
    {
        if (!IsShown)
            return;

        IsShown = false;
        // What lies below can be used at once.
        (View.IsModal, View.Inert) = (false, true);
        View.FadeTo(0, Tempo.Leave);
        View.After(Tempo.Leave.Seconds, view => view.Visible = IsShown);
    }
}
