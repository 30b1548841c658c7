using Movaria.Game.Hud;
using Movaria.Game.Races.Readouts;
using Movaria.Game.Races.Results;

namespace Movaria.Game.Races;

/// <summary>What a race has besides car, map and driving display.</summary>
internal static class RaceScreens
{
    public static void AddTo(SceneObject container)
    {
        var hud = container.GetInChildren<UISinglePlayer>(Include.Inactive)!.Object;
        hud.Add(new RaceReadouts());
        hud.Add(new StartLights());
        hud.Add(new UIInGameRacing());
        hud.Add(new RaceTrackWrongWay());
        var home = container.AddChild("Race");
        var race = home.Add(new RaceTrackManager());
        home.Add(new FinishShot());
        home.AddChild(nameof(UIRaceComplete)).Add(new UIRaceComplete { Race = race });
    }
}
