using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Lets a newcomer choose how he steers with the mouse, and whether he shifts by hand. It comes once on each installation.</summary>
public sealed class UISelectControlPanel : TutorialPanelContinue
{
    private const string SELECT_CONTROL_PANEL_DISPLAYED = "SelectControlPanelDisplayed";

    private static readonly (ControlsType Type, string Key)[] Layouts =
    [
        (ControlsType.ArrowsLeft, "CONTROLS_ARROWS"),
        (ControlsType.SteeringWheelLeft, "CONTROLS_WHEEL"),
        (ControlsType.TiltLeft, "CONTROLS_TILT"),
        (ControlsType.ManualGearbox, "CONTROLS_MANUAL"),
    ];

    [Inject]
    private SettingsEditor _settings;

    [Inject]
    private Preferences _preferences;

    private ControlsType _selectedControls;
    private bool _wasDisplayedBefore;

    /// <summary>An earlier start has asked already.</summary>
    public bool IsSettled => _wasDisplayedBefore;

    protected override void OnCreated()
    {
        base.OnCreated();
        _wasDisplayedBefore = _preferences.Get(SELECT_CONTROL_PANEL_DISPLAYED, 0) != 0;
        PanelCompleted += Keep;
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        _selectedControls = (ControlsType)_settings.Current.Controls;
        _preferences.Set(SELECT_CONTROL_PANEL_DISPLAYED, 1);
    }

    protected override Element Build()
    {
        var cards = Grid.Tiles(Layouts.Length, Space.M);
        foreach (var (type, key) in Layouts)
            cards.Add(new LayoutCard(type, Text(key), Text($"{key}_NOTE"), type == _selectedControls).Named(key).OnClick(() => Select(type)));
        return new TutorialPage(Place, Text("SETTINGS_CONTROLS"), Text("TUTORIAL_CONTROLS_NOTE"), cards, ContinueButton(), Strings)
        {
            Chosen = cards.Children[Math.Max(0, Array.FindIndex(Layouts, layout => layout.Type == _selectedControls))],
        };
    }

    private void Select(ControlsType type)
    {
        _selectedControls = type;
        Rebuild();
    }

    private void Keep()
    {
        _settings.OnControlsSettingsChanged((int)_selectedControls);
        _settings.Save();
    }

    private sealed class LayoutCard : ClickControl
    {
        private readonly bool _isChosen;

        public LayoutCard(ControlsType type, string name, string note, bool isChosen)
        {
            (Height, _isChosen) = (270, isChosen);
            var preview = new SettingsControlInfo { Zoom = 0.9f };
            preview.UpdateActiveControl((int)type);
            Add(
                new Column(Space.S)
                {
                    preview,
                    new Label(name, TypeScale.Heading, isChosen ? Palette.Signal : Palette.Paper).Shrinking(),
                    new Label(note, TypeScale.Body, Palette.Mist).Wraps(4),
                }.Pad(Space.M, 20)
            );
            Add(isChosen ? Symbol.CheckBold.Icon(24, Palette.Signal).Pin(Anchor.TopRight, top: 14, right: 14) : null);
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((_isChosen ? 30 : 14) + 22 * Hover.Value)), Corner.Medium);
            painter.Outline(LocalBounds, _isChosen ? Palette.Signal : Palette.Hairline, _isChosen ? 2.5f : 1, Corner.Medium);
            PaintRing(painter, Corner.Medium);
        }
    }
}
