using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Loading;

namespace Movaria.Plays.Lessons;

/// <summary>What a play's player does around a lesson.</summary>
internal static class ResultWords
{
    extension(Player player)
    {
        public string? Focus => player.Game.Get<UiRoot>().Focus.Current?.Name;

        public Task UntilFocusOn(string name) => player.Until($"{name} has the focus", () => player.Focus == name);

        /// <summary>After a button that loads one.</summary>
        public async Task UntilLessonRuns()
        {
            await SceneLoaderManager.Settled();
            await player.Until("the lesson runs", () => MissionManager.InstanceOrNull is { InMission: true, HasFailed: false });
        }

        /// <summary>After too many mistakes. Of an offer to go on all the same the player takes no notice.</summary>
        public async Task UntilFailed()
        {
            await player.Until("the lesson is lost", () => player.Focus is "GoOn" or "Restart");
            if (player.Focus == "GoOn")
                await player.Click("GiveUp");
            await player.UntilFocusOn("Restart");
        }

        /// <summary>As if the rules had seen them.</summary>
        public void MakeMistakes(params string[] reasons)
        {
            foreach (string reason in reasons)
                MissionManager.Instance.PenalizePlayerCreditsValue(50, reason);
        }

        /// <summary>As if the finish had been reached.</summary>
        public void SkipToFinish() => player.Game.World.Find<GenericMissionTypeManager>()!.SkipToEnd();
    }
}
