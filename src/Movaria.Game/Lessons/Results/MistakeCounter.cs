using Movaria.Game.Hud;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Results;

/// <summary>The mistakes of this run and how many end it, in a corner of the driving display.</summary>
public sealed class MistakeCounter : Component
{
    private readonly Label _mistakes = new Label("", TypeScale.Figure).Named("MistakeCount");
    private readonly Row _dashes = new(5);

    public void SetNumberOfMistakes(int numberOfMistakes)
    {
        int allowed = MissionManager.GetMistakesAllowed();
        var colour = numberOfMistakes >= allowed - 1 ? Palette.Brake : Palette.Amber;
        (_mistakes.Text, _mistakes.Color) = ($"{numberOfMistakes}/{allowed}", numberOfMistakes > 0 ? colour : Palette.Paper);
        _dashes.Clear();
        for (int dash = 0; dash < allowed; dash++)
        {
            var tint = dash < numberOfMistakes ? colour : Palette.Paper.WithAlpha(50);
            _dashes.Add(
                new Panel(PanelLook.Solid)
                {
                    Tint = tint,
                    Edge = false,
                    Radius = 1,
                    Lean = Corner.Lean,
                }.Size(12, 16)
            );
        }

        if (numberOfMistakes == 0)
            return;
        _mistakes.Zoom = 1.8f;
        _mistakes.ZoomTo(1, Tempo.Slow);
    }

    protected override void OnCreated() => Listen(Topics.UI.NUMBER_OF_MISTAKES_INCRESEAD, SetNumberOfMistakes);

    protected override void OnStarted()
    {
        var row = new Row(12) { Localized.Label("RESULT_MISTAKES", TypeScale.Label, Palette.Mist), _dashes, _mistakes };
        var hud = Object.GetInParents<GameplayContainer>()!.Object.GetInChildren<UISinglePlayer>()!;
        hud.Places.Mistakes.Add(
            new HudPlate { row.Packs(Align.Center) }
                .Pad(Space.M, 0)
                .High(40)
        );
        SetNumberOfMistakes(0);
    }
}
