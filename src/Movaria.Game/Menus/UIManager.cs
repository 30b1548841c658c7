using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Menus;

/// <summary>Opens screens, panels and popups, in the garage and in the levels. It decides what "back" means.</summary>
public sealed class UIManager : Manager<UIManager>
{
    private const string NotLoaded =
        " hasn't been loaded yet, try adding it as a child under the current UIManager gameobject before attempting to it!";

    [Inject]
    private UiRoot _root;

    [Inject]
    private Strings _strings;

    private readonly List<BasePanel> _openPanels = [];
    private UIMainFlow? _flow;

    /// <summary>Held by whatever covers the garage: its view doesn't turn then.</summary>
    public Holds ViewLocked { get; } = new();

    public BaseScreen? CurrentScreen => _flow.Alive?.CurrentScreen;

    public BasePanel? CurrentPanel => _openPanels.Count > 0 ? _openPanels[^1] : null;

    public static bool CanExecute(Enum action) => InstanceOrNull?._flow.Alive?.DestinationOf(action) is not null;

    public static void ExecuteTransition(Enum action)
    {
        var manager = InitGO();
        if (manager._flow.Alive is not { } flow || flow.DestinationOf(action) is not { } destination)
            manager.Log.Error($"Action {action} does not have a transition assigned!");
        else if (destination.ChooseUnasked() is { } onward)
            ExecuteTransition(onward);
        else
            flow.Open(destination);
    }

    /// <summary>A popup that is not shown yet; null, and an error in the log, for an unknown name.</summary>
    /// <param name="texts">Keys or finished texts: title, message and the labels of the buttons.</param>
    public static MessagePopup? CreateLocalizedPopup(string popupName, params string[] texts)
    {
        var manager = InitGO();
        if (PopupNames.ButtonsOf(popupName) is { } buttons)
            return new MessagePopup(manager._root, buttons, [.. texts.Select(manager._strings.GetOrKeep)]);

        manager.Log.Error($"There is no popup \"{popupName}\".");
        return null;
    }

    /// <inheritdoc cref="CreateLocalizedPopup"/>
    public static void ShowPopup(string popupName, Action<MessagePopup>? onPopupDisplayed, params string[] texts)
    {
        if (CreateLocalizedPopup(popupName, texts) is not { } popup)
            return;
        popup.Show();
        onPopupDisplayed?.Invoke(popup);
    }

    /// <summary>A question that goes away with whoever asked it.</summary>
    /// <param name="canSayYes">See <see cref="MessagePopup.CanConfirm"/>.</param>
    /// <param name="warns">See <see cref="MessagePopup.Warn"/>.</param>
    public static void Ask(
        string title,
        string message,
        string yes,
        string no,
        Action onYes,
        CancellationToken until,
        Func<bool>? canSayYes = null,
        bool warns = false
    )
    {
        var popup = CreateLocalizedPopup(PopupNames.TwoButtons, title, message, yes, no)!;
        popup.Confirmed += onYes;
        popup.CanConfirm = canSayYes;
        if (warns)
            popup.Warn();
        popup.Show(until);
    }

    /// <summary>Makes the menus in the active scene, unless they are there, and opens the first screen.</summary>
    public void StartGarageFlow()
    {
        while (CurrentPanel is { } panel)
            panel.Close();
        if (!_flow.IsAlive)
            _flow = World.Create("Menus").Add(new UIMainFlow());
        _flow.OpenInitialScreen();
    }

    public void OpenScreen<T>()
        where T : BaseScreen
    {
        if (_flow.Alive is not { CurrentScreen: not null } flow)
            Log.Warning("Current Screen is null");
        else if (World.Find<T>() is { } screen)
            flow.Open(screen);
        else
            Log.Warning($"The screen {typeof(T).Name}{NotLoaded}");
    }

    public void OpenPanel<T>()
        where T : BasePanel
    {
        if (World.Find<T>() is { } panel)
            panel.Open();
        else
            Log.Warning($"The panel {typeof(T).Name}{NotLoaded}");
    }

    internal void AddOpenPanel(BasePanel panel)
    {
        Topmost?.RememberFocus();
        _openPanels.Add(panel);
        panel.UntilClosed.Register(() =>
        {
            _openPanels.Remove(panel);
            Topmost?.TakeFocus();
        });
    }

    protected override void OnCreated()
    {
        _root.BackRequested += OnBack;
        _root.Popups.Emptied += OnPopupsGone;
    }

    protected override void OnDestroyed()
    {
        _root.BackRequested -= OnBack;
        _root.Popups.Emptied -= OnPopupsGone;
    }

    private UIBehaviour? Topmost => (UIBehaviour?)CurrentPanel ?? CurrentScreen;

    // A screen that came in under a popup has not had the focus yet.
    private void OnPopupsGone()
    {
        if (_root.Focus.Current is null)
            Topmost?.TakeFocus();
    }

    private void OnBack()
    {
        if (CurrentPanel is { } panel)
            panel.OnBackPressed();
        else
            UIMainFlow.GoBack();
    }
}
