using Movaria.Game.Online;

namespace Movaria.Game.Menus.Screens;

internal sealed class DriveLine() : MenuLine(MenuPlace.Drive, MainMenuScreen.Action.Singleplayer, "DRIVE", Symbol.Steering)
{
    public override void OnChosen() => AnalyticsEvents.SendPlayerIntentEvent(AnalyticsKeywords.SINGLEPLAYER);
}

internal sealed class SettingsLine() : MenuLine(MenuPlace.Settings, TopMasterElement.Action.Settings, "SETTINGS", Symbol.Cog);

internal sealed class ExitLine() : MenuLine(MenuPlace.Exit, TopMasterElement.Action.Exit, "EXIT", Symbol.Power);
