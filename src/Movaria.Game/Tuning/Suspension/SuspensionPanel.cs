/*
 * Lets the player tune the suspension live through three tabs of sliders. Each slider writes one
 * value through the tuner, which applies it to the car at once and marks it unsaved; the save
 * button follows that mark. The panel keeps no values of its own, so the sliders are rebuilt from
 * the tuner's state when a tab opens and after a reset. The marker is visible only on the extra
 * tab.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Suspension;

/// <summary>Four sliders each for the front axle, the rear axle and the balance of the whole car.</summary>
internal sealed class SuspensionPanel : Element
{
    private readonly SuspensionLiveTuner _tuner;
    private readonly Column _sliders = new(Space.S);
    private readonly Button _save = new(Localized.Text("SUSPENSION_SAVE"), ButtonKind.Primary, Symbol.Check) { Name = "SuspensionSave" };
    private ActiveTab _activeTab;

    public SuspensionPanel(SuspensionLiveTuner tuner)
    {
        _tuner = tuner;
        Marker = new CenterOfMassMarker(tuner) { Visible = false };
        var tabs = new Choice(
            ChoiceLook.Segments,
            Localized.Text("SUSPENSION_FRONT"),
            Localized.Text("SUSPENSION_REAR"),
            Localized.Text("SUSPENSION_EXTRA")
        );
        tabs.Naming("SuspensionFront", "SuspensionRear", "SuspensionExtra");
        // The index is cast straight to ActiveTab, so the labels above must stay in the order
        // Front, Rear, Extra.
        tabs.Changed += tab => SetActiveTab((ActiveTab)tab);
        var buttons = new Row(Space.S)
        {
            new Button(Localized.Text("SUSPENSION_RESET")).Named("SuspensionReset").OnClick(Reset).Grows(),
            _save.OnClick(Save).Grows(),
        };
        Add(Marker);
        Add(
            new Panel { Solid = true }
                .Holding(new Column(Space.M) { tabs, _sliders, buttons })
                .Pad(20, 20)
                .Wide(340)
                .Pin(Anchor.TopRight, top: MenuPage.ContentMargin.Top, right: Space.Page)
        );
        SetActiveTab(ActiveTab.Front);
        ShowWhetherSaved();
    }

    public CenterOfMassMarker Marker { get; }

    private void SetActiveTab(ActiveTab tab)
    {
        _activeTab = tab;
        Marker.Visible = tab == ActiveTab.Extra;
        _sliders.Clear();
        var state = _tuner.State;
        switch (tab)
        {
            case ActiveTab.Front:
                // The setter has to write the same field that the starting value is read from, or
                // the slider would move another figure.
                Add("TRAVEL", SuspensionRange.Travel, state.FrontSpringLength, (s, value) => s.FrontSpringLength = value);
                Add("STIFFNESS", SuspensionRange.Scale, state.FrontForceScale, (s, value) => s.FrontForceScale = value);
                Add("CAMBER", SuspensionRange.Incline, state.FrontCamber, (s, value) => s.FrontCamber = value);
                Add("OFFSET", SuspensionRange.OffsetInGarage, state.FrontOffset, (s, value) => s.FrontOffset = value);
                break;
            case ActiveTab.Rear:
                Add("TRAVEL", SuspensionRange.Travel, state.RearSpringLength, (s, value) => s.RearSpringLength = value);
                Add("STIFFNESS", SuspensionRange.Scale, state.RearForceScale, (s, value) => s.RearForceScale = value);
                Add("CAMBER", SuspensionRange.Incline, state.RearCamber, (s, value) => s.RearCamber = value);
                Add("OFFSET", SuspensionRange.OffsetInGarage, state.RearOffset, (s, value) => s.RearOffset = value);
                break;
            // Grip and centre of mass take their ranges from the tuner, which works them out from
            // this car; the axle tabs use ranges shared by all cars.
            default:
                Add("FORWARD_GRIP", _tuner.Grip, state.ForwardGripScale, (s, value) => s.ForwardGripScale = value);
                Add("SIDE_GRIP", _tuner.Grip, state.SideGripScale, (s, value) => s.SideGripScale = value);
                Add("CENTER_Y", _tuner.CenterY, state.CenterOfMassY, (s, value) => s.CenterOfMassY = value);
                Add("CENTER_Z", _tuner.CenterZ, state.CenterOfMassZ, (s, value) => s.CenterOfMassZ = value);
                break;
        }
    }

    private void Add(string name, SuspensionRange range, float value, Action<SuspensionTuningState, float> set)
    {
        var figure = new Label(NumberFormatter.Format(value, "0.00"), TypeScale.Label).Named($"{name}_VALUE");
        // A stored value outside the range starts the slider at the nearest end, but the state
        // keeps it until the slider is moved.
        var slider = new Slider(range.Min, range.Max, range.Clamp(value)).Named(name);
        // Hooked up after the slider has its starting value, so building a tab doesn't count as a
        // change.
        slider.Changed += changed =>
        {
            _tuner.Change(state => set(state, range.Clamp(changed)));
            figure.Text = NumberFormatter.Format(changed, "0.00");
            ShowWhetherSaved();
        };
        _sliders.Add(
            new Column
            {
                new Row(Space.S) { new Label(Localized.Text($"SUSPENSION_{name}"), TypeScale.Label, Palette.Mist).Shrinking().Grows(), figure },
                slider,
            }
        );
    }

    /// <summary>
    /// If the tuner can't save, it keeps its unsaved mark, and the button stays enabled for another
    /// try.
    /// </summary>
    private void Save()
    {
        _tuner.OnSavePressed();
        TakenOffNote.Remove();
        ShowWhetherSaved();
    }

    private void Reset()
    {
        // Puts back only the open tab's four values but saves the whole state, so pending changes
        // on the other tabs are saved with it. The sliders don't watch the state and have to be
        // rebuilt to show the new values.
        _tuner.OnResetPressed(_activeTab);
        SetActiveTab(_activeTab);
        ShowWhetherSaved();
    }

    private void ShowWhetherSaved() => _save.Enabled = _tuner.HasUnsavedChanges;
}
