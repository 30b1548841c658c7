using Movaria.Game.Audio;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Lessons.Results;

/// <summary>Announces that the next lesson lends a car, then leads on to it.</summary>
public sealed class NextMissionCustomCarPopup : LessonPanel, IPopup
{
    private bool _isSilent;

    /// <summary>It only tells, and goes nowhere.</summary>
    public bool IsJustInfo { get; init; }

    public required Func<UIMissionComplete> MissionComplete { get; init; }

    public void CloseOnBlack() => Close();

    public void OpenWithoutSound()
    {
        _isSilent = true;
        Open();
    }

    public void ToNextLevel()
    {
        Close();
        if (!IsJustInfo)
            MissionComplete().NextMission();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.SHOW_SPECIAL_CAR_POPUP, OpenWithoutSound);
    }

    protected override void OnOpen()
    {
        if (!_isSilent)
            AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Voucher_Win);
        _isSilent = false;
    }

    protected override Element Build() =>
        Overlay(
            new Dialog(
                Symbol.CarKey,
                Text("SPECIAL_CAR_TITLE"),
                Text("SPECIAL_CAR_MESSAGE", Lesson(ahead: 1)?.Mission.LentCarName ?? ""),
                new Button(Text("HINT_BACK")).Named("PopupNo").OnClick(Close),
                new Button(Text("RESULT_NEXT"), ButtonKind.Primary, Symbol.ArrowRightBold).Named("PopupYes").OnClick(ToNextLevel)
            )
        );
}
