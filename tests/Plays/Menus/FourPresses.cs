/*
 * Counts how many presses lead from the main menu to each goal, with keys, gamepad and mouse. Run
 * takes every road twice, the second time with ten lessons added to the progress. TakeEveryRoad
 * lets PressOnce act until the garage state is left, checks the count and the state reached, and
 * returns to the main menu, so that each hand starts from the same place.
 */
using Movaria.Game.Lessons.Career;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Plays.Menus;

/// <summary>From the main menu to the wheel, into a lesson and a free ride, with each hand: as a new player, and once vans are open.</summary>
internal sealed class FourPresses : Play
{
    private const int MostPresses = 4;

    // What a player would choose, of which each screen shows one.
    private static readonly Dictionary<GameStateID, string[]> Signposts = new()
    {
        [GameStateID.Missions] = ["Singleplayer", "Missions", "CarLessons", "Play"],
        [GameStateID.FreeRide] = ["Singleplayer", "FreeRide", "Drive"],
    };

    private enum Hand
    {
        Keys,
        Pad,
        Mouse,
    }

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await player.Open<StartOpening>();
        await TakeEveryRoad(player, "on the first day");
        for (int lesson = 0; lesson < 10; lesson++)
            ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME, new(lesson, 3));
        await TakeEveryRoad(player, "with vans open");
    }

    private static async Task TakeEveryRoad(Player player, string when)
    {
        foreach (var (goal, signposts) in Signposts)
        {
            foreach (var hand in Enum.GetValues<Hand>())
            {
                int presses = 0;
                // A fifth press is allowed so that a road too long ends with 5 and fails the
                // check, while one of exactly four ends with 4 and passes.
                for (; presses <= MostPresses && GameStateManager.Instance.IsGarageState; presses++)
                    await PressOnce(player, hand, signposts);
                await SceneLoaderManager.Settled();
                player.Check(
                    $"{when}, {hand}: {presses} presses to {goal}",
                    presses <= MostPresses && GameStateManager.Instance.CurrentState?.ID == goal && LevelManager.Instance.CarLoaded
                );
                GameStateManager.Instance.LoadMainMenu();
                await SceneLoaderManager.Settled();
            }
        }
    }

    private static async Task PressOnce(Player player, Hand hand, string[] signposts)
    {
        await Wait.Until(() => UIManager.Instance.CurrentScreen is { TakesInput: true }, atMost: 5);
        var focus = player.Game.Get<UiRoot>().Focus.Current;
        // The last signpost in view wins: with Singleplayer and FreeRide both on the screen,
        // FreeRide is wanted.
        string wanted = signposts.LastOrDefault(player.Sees) ?? throw new PlayException($"{UIManager.Instance.CurrentScreen} is in the way");
        // The confirm key on the chosen lesson is its play button.
        bool isThere = focus?.Name == wanted || wanted == "Play";
        // Keys and gamepad spend a press on each step to the right, while the mouse goes straight
        // to its target, so the counts can differ by hand.
        await (
            hand switch
            {
                Hand.Keys => player.Press(isThere ? Key.Enter : Key.Right),
                Hand.Pad => player.Press(isThere ? PadButton.South : PadButton.Right),
                _ => player.Click(wanted),
            }
        );
    }
}
