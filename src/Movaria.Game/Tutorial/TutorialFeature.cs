using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.Hud;
using Movaria.Game.Tutorial.Objectives;
using Movaria.Game.Tutorial.Panels;
using Movaria.Game.Tutorial.World;

namespace Movaria.Game.Tutorial;

/// <summary>The first drive's container: that of every level, with what teaches a newcomer.</summary>
internal sealed class TutorialFeature : Feature
{
    public const string ContainerAddress = "GameplayContainerTutorial";

    public override void AddAssets(Assets assets) => assets.Add<Template>(ContainerAddress, container => Furnish(container, assets));

    private static void Furnish(SceneObject container, Assets assets)
    {
        GameplayContainer.SinglePlayer(container);
        var data = assets.Get<TutorialData>(TutorialData.Address);
        var hud = container.GetInChildren<UISinglePlayer>(Include.Inactive)!;
        var root = container.AddChild("Tutorial");
        var tracker = root.Add(new TutorialObjectivesTracker { Configuration = data.Objectives });
        root.Add(new TutorialShiftHand { GearBox = hud.GearBoxCursor.GearBox, Selector = hud.Driver.Selector });
        Screen(new TutorialCompletedPanel { Hud = hud, ObjectivesTracker = tracker });
        root.Add(new FirstTimeTutorialController { MappedPanels = TutorialTips.For(hud).ToDictionary(tip => tip.Key, tip => Screen(tip.Value)) });
        var info = Screen(new TutorialControlInfo { FreezeTime = true });
        root.Add(
            new TutorialFlowController
            {
                Hud = hud,
                LanguageSelectPanel = Screen(new TutorialPanelLanguageSelect { FreezeTime = true }),
                ControlSelectPanel = Screen(new UISelectControlPanel { FreezeTime = true }),
                TutorialControlInfo = info,
                TutorialObjectivesPanel = root.Add(
                    new TutorialObjectivesPanel
                    {
                        Hud = hud,
                        Tracker = tracker,
                        ControlInfo = info,
                    }
                ),
                CheckpointsController = new TutorialWorld(container.AddChild("Way"), CityMap.Instance, DynamicLoadrixManager.Instance).Furnish(data),
            }
        );

        T Screen<T>(T screen)
            where T : Component => root.AddChild(typeof(T).Name).Add(screen);
    }
}
