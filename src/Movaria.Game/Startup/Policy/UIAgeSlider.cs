using Movaria.Game.Menus;

namespace Movaria.Game.Startup.Policy;

/// <summary>Asks for the player's age. Nothing of it is kept: whoever has asked hears it.</summary>
public sealed class UIAgeSlider : BasePanel
{
    private const int MIN_AGE = 13,
        Youngest = 4,
        Oldest = 99;

    private readonly Label _ageText = new Label("", TypeScale.Hero, Palette.Signal).Named("Age");

    /// <summary>In years.</summary>
    public float Age { get; private set; } = 18;

    public override void OnBackPressed() { }

    protected override Element Build()
    {
        var ageSlider = new Slider(Youngest, Oldest, Age, 1).Named("AgeSlider");
        ageSlider.Changed += OnAgeSliderValueChanged;
        OnAgeSliderValueChanged(Age);
        _ageText.RemoveFromParent();
        var card = new Column(Space.L)
        {
            new Label(Text("AGE_TITLE"), TypeScale.Title).Shrinking(),
            _ageText,
            ageSlider,
            Focused(new Button(Text("TUTORIAL_CONTINUE"), ButtonKind.Primary).Named("ConfirmAge").OnClick(OnNextButtonClicked)),
        };
        return Overlay(new Panel(PanelLook.Solid).Holding(card).Pad(Space.Xl).Wide(520).Pin(Anchor.Center));
    }

    internal void OnAgeSliderValueChanged(float newAge)
    {
        Age = newAge;
        _ageText.Text = newAge < MIN_AGE ? Text("AGE_UNDER", MIN_AGE) : Text("AGE_YEARS", (int)newAge);
    }

    private void OnNextButtonClicked()
    {
        Publish(Topics.Policy.AGE_CONFIRMED, (int)Age);
        Close();
    }
}
