/*
 * Offers a panel over the garage for choosing a map, time of day, quality and number of decals,
 * then loads that map with a free camera and a car. The selectable tiles raise an event when
 * chosen, and UISelectScenario answers by storing the payload and deselecting the others, so that
 * one of each group is marked. Start reads these stored choices, loads the map under temporary
 * settings, and only then sets the light and creates the car, since both need the new scene.
 */
using Movaria.Engine.Playing;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Scenarios.Maps;

/// <summary>Loads a map at a chosen quality, with a car under many decals: for measuring what a map costs.</summary>
public sealed class ScenariosOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        // The garage comes first, as the panel is added to the world it leaves behind.
        await new GarageOpening().Open(game);
        game.World.Create("Scenarios").Add(new UISelectScenario());
    }
}

/// <summary>Something that is chosen out of several, and shows it by its border.</summary>
public abstract class SelectableWithBorderBase<T> : ClickControl
{
    private bool _selected;

    public event Action<SelectableWithBorderBase<T>, T>? OnScenarioSelected;

    /// <summary>
    /// Choosing a tile twice raises the event once. The mark is set before the event, so handlers
    /// see this tile as chosen while they deselect the others.
    /// </summary>
    public void Select()
    {
        if (_selected)
            return;
        _selected = true;
        Invalidate();
        OnScenarioSelected?.Invoke(this, GetPayload());
    }

    /// <summary>
    /// Raises no event, so a handler of OnScenarioSelected can call it on other tiles without
    /// setting off another round.
    /// </summary>
    public void Deselect()
    {
        _selected = false;
        Invalidate();
    }

    protected abstract T GetPayload();

    protected override void OnClick()
    {
        base.OnClick();
        Select();
    }

    protected override void Paint(Painter painter)
    {
        // The alpha runs from 20 to 50 with the hover, 35 at half way. The clamp keeps it within
        // that range.
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(20 + 30 * Math.Clamp(Hover.Value, 0, 1))), Corner.Small);
        if (_selected)
            painter.Outline(LocalBounds, Palette.Signal, 2, Corner.Small);
        PaintRing(painter, Corner.Small);
    }
}

public sealed class SelectableScenario : SelectableWithBorderBase<string>
{
    private readonly string _sceneName;

    public SelectableScenario(string sceneName)
    {
        (_sceneName, Name, Height) = (sceneName, sceneName, 40);
        Add(new Label(sceneName, TypeScale.BodyStrong).Centered());
    }

    protected override string GetPayload() => _sceneName;
}

/// <summary>What a level begins with, beside its map.</summary>
public sealed class SelectableMode : SelectableWithBorderBase<DayTime>
{
    private readonly DayTime _dayTime;

    public SelectableMode(DayTime dayTime)
    {
        (_dayTime, Name, Height) = (dayTime, $"Mode{dayTime}", 40);
        Add(new Label($"{dayTime}", TypeScale.BodyStrong).Centered());
    }

    protected override DayTime GetPayload() => _dayTime;
}

public sealed class UISelectScenario : Component
{
    [Inject]
    private GameHost _game;

    [Inject]
    private Assets _assets;

    private SelectableScenario[] _scenarios = [];
    /// <summary>
    /// The index goes straight to SetQuality, so the order of the entries matters; it starts on
    /// Medium.
    /// </summary>
    private readonly DropDown _quality = new DropDown(1, "Low", "Medium", "High").Named("ScenarioQuality");
    private readonly DropDown _decals = new DropDown(0, "No decals", "100", "250", "500", "1000").Named("ScenarioDecals");
    private readonly SelectableMode[] _modes = [.. new[] { DayTime.Day, DayTime.Sunset, DayTime.Night }.Select(time => new SelectableMode(time))];
    private SelectableWithBorderBase<string>? _lastScenario;
    private DayTime _dayTime;
    private string _mapName = "";

    /// <summary>
    /// The numbers stand in the order of the entries of _decals: index 2 is "250" and gives 250. A
    /// change to one list needs the same change in the other.
    /// </summary>
    private int NumberOfDecals => _decals.Selected == 0 ? 0 : new[] { 0, 100, 250, 500, 1000 }[_decals.Selected];

    protected override void OnStarted()
    {
        _scenarios = [.. MapsListsContainer.From(_assets).Maps.Select(map => new SelectableScenario(map.MapName))];
        foreach (var scenario in _scenarios)
            scenario.OnScenarioSelected += OnScenarioSelected;
        // Selected only after the handlers are attached, so that the event fills _mapName. There
        // must be at least one map.
        _scenarios[0].Select();
        foreach (var mode in _modes)
            mode.OnScenarioSelected += OnModeSelected;
        _modes[0].Select();
        var content = new Column(Space.S)
        {
            new Label("Scenarios", TypeScale.Title),
            new Row(Space.S) { Half(0), Half(1) },
            new Row(Space.S).Holding([.. _modes.Select(mode => mode.Grows())]),
            new Row(Space.S) { _quality.Grows(), _decals.Grows() },
            new Row(Space.S)
            {
                new Button("Back").Named("ScenarioBack").OnClick(Object.Destroy).Grows(),
                new Button("Start", ButtonKind.Primary).Named("ScenarioStart").OnClick(() => LoadMap().Forget()).Grows(),
            },
        };
        Object.Add(
            new Screen
            {
                Content = new Element { IsModal = true }.Holding(
                    Plates.Frost(Palette.Scrim),
                    new Panel(PanelLook.Solid).Holding(content).Pad(Space.L).Wide(560).Pin(Anchor.Center)
                ),
                Depth = ScreenDepth.Panel,
            }
        );

        // Deals the maps out in turn: of five, 0, 2 and 4 go to the left column, 1 and 3 to the
        // right.
        Column Half(int half) => new Column(Space.S).Holding([.. _scenarios.Where((_, i) => i % 2 == half)]).Grows();
    }

    private void OnScenarioSelected(SelectableWithBorderBase<string> sender, string sceneName)
    {
        _mapName = sceneName;
        // Nothing is remembered at the first choice, hence the null check. The comparison keeps a
        // tile from clearing its own mark.
        if (sender != _lastScenario)
            _lastScenario?.Deselect();
        _lastScenario = sender;
    }

    private void OnModeSelected(SelectableWithBorderBase<DayTime> sender, DayTime dayTime)
    {
        _dayTime = dayTime;
        foreach (var other in _modes.Where(mode => mode != sender))
            other.Deselect();
    }

    private async Task LoadMap()
    {
        // This panel goes with the scene that it is in.
        var (game, decals, dayTime) = (_game, NumberOfDecals, _dayTime);
        // The name and quality are read as arguments before loading starts; after the await only
        // the locals are used.
        await LoadMap(game, _mapName, _quality.Selected);
        LevelLightmapData.Instance.Show(dayTime);
        var start = CityMap.Instance.Places.Starts[0].Pose;
        var home = game.World.Create("Car", at: start);
        var eye = home.AddChild("Camera", at: Pose.At(new Vector3(3, 2.4f, -7), new Vector3(8, -20, 0)));
        eye.Add(new Viewpoint());
        eye.Add(new FreeCamera());
        // The car may be null, and then there are no decals either. With a count of 0 the spawner
        // is added but does nothing.
        var car = await TestCars.Bring(game, TestCars.Ids(game, 1)[0], home);
        car?.Add(new DecalsSpawner { NumberOfDecals = decals });
    }

    /// <summary>The picture keeps the quality until the next one is set; the player's settings are as before.</summary>
    private static async Task LoadMap(GameHost game, string map, int quality)
    {
        var settings = SettingsManager.Instance.GetCurrentSettings();
        // The three values are copied before SetQuality, and the finally puts them back even if
        // loading fails. Apply runs between the two, while the chosen quality is in the settings.
        var own = (settings.Quality, settings.TrafficDensity, settings.Mirror);
        settings.SetQuality(quality);
        QualitySettingsManager.InitGO().Apply();
        try
        {
            await game.World.LoadScene(map);
        }
        finally
        {
            (settings.Quality, settings.TrafficDensity, settings.Mirror) = own;
        }
    }
}
