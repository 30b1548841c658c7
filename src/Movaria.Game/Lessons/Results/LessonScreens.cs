namespace Movaria.Game.Lessons.Results;

/// <summary>What a lesson shows besides the driving display.</summary>
internal static class LessonScreens
{
    public static void AddTo(SceneObject container)
    {
        var screens = container.AddChild("LessonScreens");
        screens.Add(new MistakeCounter());
        screens.Add(new LessonClock());
        Add(new ExamMissionStartPanel());
        Add(new ExamMissionFailedPanel());
        Add(new MissionFailedContinue { NormalMissionFailedPanel = Add(new NormalMissionFailedPanel()) });
        var carTierPanel = Add(new CarTierPanel());
        UIMissionComplete complete = null!;
        complete = Add(
            new UIMissionComplete
            {
                CarTierPanel = carTierPanel,
                DriverLicensePopup = Add(new UIDriversLicense()),
                MissionList = Add(new MissionListPanel { CarTierPanel = carTierPanel }),
                VoucherPopup = Add(new VoucherPopup()),
                CustomCarPopup = Add(new NextMissionCustomCarPopup { MissionComplete = () => complete }),
            }
        );

        T Add<T>(T panel)
            where T : Component => screens.AddChild(typeof(T).Name).Add(panel);
    }
}
