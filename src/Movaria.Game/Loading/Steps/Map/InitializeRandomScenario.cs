using Movaria.Game.City.Lighting;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Draws the time of day if the player has left it to chance. Nobody is surprised with night.</summary>
internal sealed class InitializeRandomScenario : ILoadSceneStep
{
    private const float DayShare = 0.6f;

    public Task Run(LoadRun load)
    {
        if (load.Configuration.DayTime == DayTime.Random)
        {
            load.Log.Info("Randomize DayTime and Rain");
            LightingResolver.LastDayTime = Chance.Of("time of day").NextSingle() < DayShare ? DayTime.Day : DayTime.Sunset;
        }

        return Task.CompletedTask;
    }
}
