using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.States;

namespace Movaria.Game.Menus;

/// <summary>The menus of one garage scene: their screens, which action leads to which, and the way back.</summary>
public sealed class UIMainFlow : Manager<UIMainFlow>
{
    private static readonly Type[] ScreenTypes =
    [
        .. typeof(BaseScreen).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(BaseScreen))).OrderBy(type => type.Name),
    ];

    [Inject]
    private UiRoot _root;

    private readonly Dictionary<Enum, BaseScreen> _transitions = [];
    private readonly ScreenStack<BaseScreen> _history = new();

    private TopMasterElement _topBar = null!;

    public BaseScreen? CurrentScreen => _history.Top;

    public bool CanGoBack => _history.Count > 1;

    public static void GoBack() => InstanceOrNull?.StepBack();

    /// <summary>Back to the first screen.</summary>
    public static void GoBackGarage() => InstanceOrNull?._history.PopToFirst(screen => screen.OnBackPressed());

    public static void ClearNavigationHistory() => InstanceOrNull?._history.ClearHistory();

    internal bool IsInHistory(BaseScreen screen) => _history.Contains(screen);

    internal BaseScreen? DestinationOf(Enum action) => _transitions.GetValueOrDefault(action);

    internal void Open(BaseScreen screen)
    {
        GameStateManager.Instance.GiveUpStateChange();
        // No view comes in that could end the block of the button that led here.
        if (screen == CurrentScreen)
            RaycastHandler.InstanceOrNull?.EnableGlobalRaycast();
        _history.Push(screen);
    }

    /// <summary>
    /// Usually the main menu. A player without a car starts where one is bought, and who comes back from what only one menu
    /// leads to starts in that menu; the main menu is then behind it.
    /// </summary>
    internal void OpenInitialScreen()
    {
        var mainMenu = Object.GetInChildren<MainMenuScreen>()!;
        bool needsCar = InventoryManager.InstanceOrNull?.OwnsAnyCar() == false;
        var way = needsCar ? MainMenuScreen.Action.Garage : GameStateManager.Instance.PreviousState?.EnteredBy;
        _history.Push((way is null ? null : DestinationOf(way)) ?? mainMenu);
        _history.SlipUnder(mainMenu);
        _topBar.Open();
        if (needsCar && CurrentScreen != mainMenu)
            Object.Add(new UIBuyYourFirstCar()).Open();
    }

    protected override void OnCreated()
    {
        _topBar = Object.AddChild("TopBar").Add(new TopMasterElement());
        Object.Add(new NotEnoughMoneyPopup());
        Object.Add(new PopupMinimumTier());
        var screens = ScreenTypes.Select(type => Object.AddChild(type.Name).Add((BaseScreen)Activator.CreateInstance(type)!));
        foreach (var screen in screens)
        {
            foreach (var action in screen.OpenedBy)
            {
                if (!_transitions.TryAdd(action, screen))
                    Log.Error($"Action {action} already HAS a transition assigned...");
            }
        }
    }

    private void StepBack()
    {
        if (CurrentScreen is not { } screen || screen.HandleBack() || !screen.CanLeave)
            return;
        if (!CanGoBack)
        {
            Log.Info("Nothing to back away from");
            return;
        }

        // Stepping back cancels a change of mode that is still waiting for its answer.
        GameStateManager.Instance.GiveUpStateChange();
        screen.OnBackPressed();
        _root.Play(UiCue.Back);
        _history.Pop();
    }
}
