namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>What drag races add to the driving HUD.</summary>
internal static class DragRaceScreens
{
    public static void AddTo(SceneObject hud)
    {
        hud.Add(new DragRaceAreaPanel());
        hud.Add(new RaceInvitePanel());
        hud.Add(new RaceStakeSelector());
        hud.Add(new UIDragRace());
        hud.Add(new UIDragRaceStats());
    }
}
