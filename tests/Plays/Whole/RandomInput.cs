using Movaria.Game.Lessons.Results;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Loading;

namespace Movaria.Plays.Whole;

/// <summary>Two hours of random but legal input. Every few minutes there must be a way back to the main menu.</summary>
internal class RandomInput : Play
{
    private const float RoundSeconds = 150;
    private const int ActsBetweenLuck = 30,
        RoundsToJudge = 20;

    // What a person would click to get out, the most final first.
    private static readonly string[] WaysOut = ["PopupYes", "CloseLicence", "MainMenu"];

    public override float TimeLimit => Rounds * (RoundSeconds + 120);

    public override bool RunsInCi => false;

    protected virtual int Rounds => 48;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        player.ExpectInLog("No localized audio clips");
        await player.Open<StartOpening>();
        var (monkey, luck) = (new Monkey(player), new Luck(player));
        var unseen = typeof(UIBehaviour).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(UIBehaviour))).ToHashSet();
        var burdens = new List<(Burden Game, long ProcessMegabytes)>();
        long driver = 0;
        for (int round = 1; round <= Rounds; round++)
        {
            bool wasDriverAsleep = unseen.Contains(typeof(UIDriversLicense));
            long before = Environment.WorkingSet >> 20;
            double end = player.Game.Time.RealNow + RoundSeconds;
            for (int act = 1; player.Game.Time.RealNow < end; act++)
            {
                await monkey.Act();
                if (act % ActsBetweenLuck == 0)
                    luck.Strike();
                unseen.ExceptWith(player.Game.World.FindAll<UIBehaviour>().Where(view => view.IsOpen).Select(view => view.GetType()));
            }

            var state = GameStateManager.Instance.CurrentState?.ID;
            bool isBack = await FindWayBack(player);
            player.Check($"round {round}: there is a way back from {state}", isBack);
            if (!isBack)
            {
                player.Note(string.Join(' ', player.Shown().Select(element => element.Name).OfType<string>()));
                await player.Picture("dead-end");
                return;
            }

            await player.Wait(1);
            player.Check($"round {round}: the main menu is whole", IsMainMenuWhole(player));
            var burden = Burden.Of(player.Game);
            // Without pictures nothing is drawn until the licence's photograph wakes the graphics driver. That is no leak.
            if (wasDriverAsleep && !unseen.Contains(typeof(UIDriversLicense)))
                player.Note($"the graphics driver takes {driver = Math.Max(0, (Environment.WorkingSet >> 20) - before)} MB");
            burdens.Add((burden, (Environment.WorkingSet >> 20) - driver));
            player.Note($"{burdens[^1].Game}, process {burdens[^1].ProcessMegabytes} MB, {unseen.Count} views not yet opened");
        }

        player.Note($"never opened: {string.Join(' ', unseen.Select(type => type.Name).Order())}");
        if (Rounds < RoundsToJudge)
            return;

        player.Check("every screen has been open", !unseen.Any(type => type.IsSubclassOf(typeof(BaseScreen))));
        // The first rounds fill the caches: cars, icons, fonts.
        var (early, late) = (burdens[(Rounds / 4)..(Rounds / 2)], burdens[^5..]);
        CheckFlat("the managed memory", burden => burden.Game.Megabytes, slack: 20);
        CheckFlat("the memory of the meshes", burden => burden.Game.MeshMegabytes, slack: 10);
        CheckFlat("the memory of the process", burden => burden.ProcessMegabytes, slack: 100);
        CheckFlat("the number of components", burden => burden.Game.Components, slack: 20);

        void CheckFlat(string what, Func<(Burden Game, long ProcessMegabytes), long> of, long slack) =>
            player.Check($"{what} is flat: {early.Max(of)}, then {late.Min(of)}", late.Min(of) <= early.Max(of) + slack);
    }

    /// <summary>Keys reach it, and no hold and no piece of another screen is left over.</summary>
    private static bool IsMainMenuWhole(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        return root.Focus.Current?.IsInside(root.Screen.Content) == true
            && root.Panels.IsEmpty
            && root.PopupLayer.IsEmpty
            && root.Screen.Content.Children.Count(view => view.Depth != (int)ScreenDepth.Bar) == 1
            && !player.Game.Time.Paused.Any
            && !player.Game.Get<PictureModule>().Covered.Any
            && !UIManager.Instance.ViewLocked.Any;
    }

    private static async Task<bool> FindWayBack(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        for (int attempt = 0; attempt < 30; attempt++)
        {
            await Wait.Until(() => !LoadingScreenController.IsShowing, atMost: 60);
            await player.Wait(0.7f);
            bool isInGarage = GameStateManager.Instance.IsGarageState;
            if (isInGarage && player.Sees("MainMenuScreen") && root.Popups.Current is null && root.TakesInput)
                return true;

            if (!isInGarage && WaysOut.Select(player.Find).FirstOrDefault(way => way is not null) is { } button && attempt % 4 != 3)
                await player.Click(player.PlaceIn(button));
            else
                await player.Press(Key.Escape);
        }

        return false;
    }
}

internal sealed class RandomMinutes : RandomInput
{
    public override bool RunsInCi => true;

    protected override int Rounds => 3;
}
