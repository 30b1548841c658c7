/*
 * Builds a modal view of one car's installed parts, with an engine list that a switch opens. Its
 * elements talk over a bus made in Build: a selected part closes the engine list, and an installed
 * engine refills the rows. The switch and the part tiles both end in OnEngineButtonClick, which
 * opens or closes the list. Build has to run before the other methods, since it creates the bus
 * and the rows.
 */
using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>
/// Parts and engines as a view that opens over any car, without the customize screen: a switch leads to the engines, and
/// combustion and electric cars have sections of their own. The game has the <see cref="PerformanceTab"/>; this is for
/// tuning at other places, such as a workshop in the city.
/// </summary>
internal sealed class UIPerformanceTab : UIBehaviour
{
    [Inject]
    private Messenger _messenger;

    /// <summary>
    /// One list for the life of the view, refilled before each opening of the engine options.
    /// </summary>
    private readonly List<Command> _commands = [];
    private readonly EngineOptionsElement _engineOptions = new();
    private MessagingBase _bus = null!;
    private UIDetailedPerformanceElement _detailedPerformanceElement = null!;
    private UIEnginePartsHolder _combustionEngineParts = null!,
        _combustionSetupParts = null!,
        _electricParts = null!;
    private Row _combustionSetup = null!;

    public required CarPerformanceManager CarPerformanceManager { get; init; }

    protected override ScreenDepth Depth => ScreenDepth.Panel;

    protected override bool IsModal => true;

    private CarRig Rig => CarPerformanceManager.Rig;

    /// <summary>Shows the parts of the installed setup.</summary>
    public void ToggleElectric(bool isOn)
    {
        (_combustionSetup.Visible, _electricParts.Visible) = (!isOn, isOn);
        // An electric setup has a single row for its parts; others split them into engine upgrades
        // and setup parts, side by side.
        if (isOn)
        {
            _electricParts.UpdateContent(Rig.InstalledParts);
            return;
        }

        // Each row grows by its number of tiles, so 4 upgrades beside 2 setup parts share the
        // width 4 to 2 and the tiles stay about equally wide.
        _combustionEngineParts.Grows(Rig.InstalledEngine.EngineUpgrades.Count).UpdateContent(Rig.InstalledEngine.EngineUpgrades);
        _combustionSetupParts.Grows(Rig.InstalledCarSetup.InstalledCarParts.Count).UpdateContent(Rig.InstalledCarSetup.InstalledCarParts);
    }

    public void OnEngineButtonClick(bool isOn)
    {
        WrapCommands();
        if (isOn)
        {
            _bus.Publish(Topics.Performance.SWAP_ENGINE_SELECTED, Rig.AvailableSetups);
            _engineOptions.Open();
            _engineOptions.Init(_commands, IdOf(Rig.InstalledCarSetup, Rig.InstalledEngine), _detailedPerformanceElement);
        }
        else
        {
            _engineOptions.Close();
            _detailedPerformanceElement.ToggleEngineOptions(false);
        }
    }

    public void ExecuteSwap() => _engineOptions.ExecuteSwap();

    protected override Element Build()
    {
        // A bus from an earlier build is silenced first, so that its old elements no longer react.
        // On the first build the field is still null.
        _bus?.UnsubscribeAll();
        _bus = new MessagingBase(_messenger);
        _detailedPerformanceElement = new UIDetailedPerformanceElement(CarPerformanceManager, _bus) { HasBrowser = false };
        (_combustionEngineParts, _combustionSetupParts, _electricParts) = (new(_bus), new(_bus), new(_bus));
        _combustionSetup = new Row(Space.S) { _combustionEngineParts, _combustionSetupParts };
        var engineToggle = new Toggle().Named("EngineToggle");
        engineToggle.Changed += OnEngineButtonClick;
        _bus.Subscribe(Topics.Performance.ENGINE_FOOTER_REFRESH, OnEngineInstalled);
        _bus.Subscribe(Topics.Performance.TUNING_PART_SELECTED, _ => ShowParts());
        // The rows are filled before the first part is published, since only tiles that exist can
        // light up. The message also reaches ShowParts, so the view starts with the engine list
        // closed.
        ShowInstalled();
        _bus.Publish(Topics.Performance.TUNING_PART_SELECTED, Rig.InstalledCarSetup.InstalledCarParts.FirstOrDefault());
        return new Element
        {
            _detailedPerformanceElement,
            new Row(Space.M) { new Label(Text("ENGINES"), TypeScale.Subheading), Focused(engineToggle), _engineOptions.Grows() }
                .Packs(Align.Center)
                .High(48)
                .Wide(480)
                .Pin(Anchor.BottomLeft, left: Space.Page, bottom: MenuPage.ContentMargin.Bottom + 96 + Space.M),
            new Element { _combustionSetup.Pin(Anchor.Fill), _electricParts.Pin(Anchor.Fill) }
                .High(96)
                .Pin(Anchor.BottomEdge, left: Space.Page, right: Space.Page, bottom: MenuPage.ContentMargin.Bottom),
        };

        // The tiles lead back from the engines.
        void ShowParts()
        {
            // Set without notifying, because the next call does the closing; a notification would
            // run OnEngineButtonClick twice.
            engineToggle.Set(false, notify: false);
            OnEngineButtonClick(false);
        }
    }

    protected override void OnClose() => _bus.UnsubscribeAll();

    /// <summary>
    /// The commands and the current choice both get their ids here, so that they match: an electric
    /// setup goes by its type, any other by its engine's name.
    /// </summary>
    private static string IdOf(CarSetup setup, CarEngine engine) => setup is ElectricSetup ? nameof(CarSetupType.Electric) : engine.Name;

    private void OnEngineInstalled()
    {
        ShowInstalled();
        _detailedPerformanceElement.ToggleEngineOptions(true);
    }

    private void ShowInstalled() => ToggleElectric(Rig.SelectedSetupType == CarSetupType.Electric);

    private void WrapCommands()
    {
        _commands.Clear();
        foreach (var setup in Rig.AvailableSetups)
        {
            // An electric setup offers just the engine it has, others each available one. One
            // electric setup and one with three engines give 4 commands.
            var engines = setup is ElectricSetup ? [setup.InstalledEngine] : setup.AvailableEngines;
            foreach (var engine in engines)
                _commands.Add(new Command(IdOf(setup, engine), () => CarPerformanceManager.Equip(engine), engine));
        }
    }
}
