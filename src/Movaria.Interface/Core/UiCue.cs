namespace Movaria.Interface.Core;

/// <summary>What has happened to a control, from the lightest to the weightiest. The game makes the sound for it.</summary>
public enum UiCue
{
    Hover,
    Click,
    Toggle,
    Slide,
    Back,
    Open,
    Close,
    Denied,
    FirstStar,
    SecondStar,
    ThirdStar,
}
