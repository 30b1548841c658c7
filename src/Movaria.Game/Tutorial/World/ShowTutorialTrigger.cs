using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using Movaria.Game.Tutorial.Panels;

namespace Movaria.Game.Tutorial.World;

/// <summary>A place on the road that has a tip for who comes along.</summary>
public class ShowTutorialTrigger : Component
{
    public FirstTimeTutorialPopups PanelToShow { get; init; }

    protected virtual FirstTimeTutorialPopups Panel => PanelToShow;

    protected override void OnCreated() =>
        Object.GetRequired<TutorialCheckpoint>().ReachedOnTheWay += () => Publish(Topics.UI.SHOW_TUTORIAL_PANEL, Panel);
}

/// <summary>The tip about steering, which depends on the chosen controls.</summary>
public sealed class ShowControlTutorialTrigger : ShowTutorialTrigger
{
    [Inject]
    private SettingsEditor _settings;

    protected override FirstTimeTutorialPopups Panel =>
        (ControlsType)_settings.Current.Controls switch
        {
            ControlsType.TiltLeft => FirstTimeTutorialPopups.TiltControl,
            ControlsType.SteeringWheelLeft => FirstTimeTutorialPopups.SteeringControl,
            _ => FirstTimeTutorialPopups.ArrowControl,
        };
}
