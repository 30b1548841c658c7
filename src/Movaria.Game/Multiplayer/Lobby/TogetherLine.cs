using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Lobby;

internal sealed class TogetherLine() : MenuLine(MenuPlace.Together, GameStateID.Multiplayer, "MULTIPLAYER", Symbol.AccountMultiple)
{
    public override void OnChosen()
    {
        AnalyticsEvents.SendPlayerIntentEvent(AnalyticsKeywords.MULTIPLAYER);
        GameStateManager.Instance.SetNextState(nameof(MultiplayerGameState));
    }
}
