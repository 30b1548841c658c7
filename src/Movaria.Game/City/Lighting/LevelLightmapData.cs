/*
 * Picks the scenario for a time of day and writes it into the renderer's environment. Load changes
 * the light alone; lamps and wet streets have their own methods, and Show runs them all in order.
 * Current holds the chosen scenario and is what ApplyEmission reads, so a scenario has to be
 * loaded before the lamps are switched.
 */
using Movaria.Game.City.Traffic;
using Movaria.Game.City.Weather;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.City.Lighting;

/// <summary>The lighting scenarios of a map, and the one that is on.</summary>
public sealed class LevelLightmapData : Manager<LevelLightmapData>
{
    [Inject]
    private Assets _assets;

    [Inject]
    private Renderer _renderer;

    /// <summary>One with a file of its name has light of its own.</summary>
    public string? Map { get; init; }

    public IReadOnlyList<BakedLightingScenarioData> BakedScenariosData
    {
        get
        {
            // A map without a file under its own name shares the common scenarios.
            string own = "lighting/maps/" + Map;
            return _assets.Get<BakedLightingScenarioData[]>(_assets.AddressesIn("lighting/maps").Contains(own) ? own : "lighting/scenarios");
        }
    }

    public BakedLightingScenarioData? Current { get; private set; }

    public WetnessMaterials WetnessMaterials => _assets.Get<WetnessMaterials>("lighting/wetness");

    /// <summary>
    /// Ids are compared without regard to case. An unknown time falls back to the first scenario,
    /// so the list must hold at least one.
    /// </summary>
    public void Load(DayTime dayTime)
    {
        Current = BakedScenariosData.FirstOrDefault(scenario => scenario.Id.Equals(dayTime.ToString(), StringComparison.OrdinalIgnoreCase));
        if (Current is null)
        {
            Log.Error($"There was no scenario with id {dayTime}, first scenario will be loaded!");
            Current = BakedScenariosData[0];
        }

        Load(Current);
    }

    /// <param name="dayTime">The scenario's place in the list.</param>
    public void SetLightingScenario(int dayTime)
    {
        // The index isn't checked: one outside the list throws, and Current stays as it was.
        Load(Current = BakedScenariosData[dayTime]);
        ApplyEmission();
    }

    /// <summary>
    /// Before any scenario is loaded this turns the lamps off; without a map it does nothing.
    /// </summary>
    public void ApplyEmission() => CityMap.InstanceOrNull?.Scene.SwitchLamps(Current is { EmissionIsOn: true });

    public void ApplyWetness(DayTime time, bool isRaining) => WetnessMaterials.SetWetnessMaterialsState(time, isRaining, _renderer.Environment);

    /// <summary>Light, lamps, streets, weather and headlights in one go, where no level is being loaded.</summary>
    public void Show(DayTime dayTime)
    {
        Load(dayTime);
        ApplyEmission();
        ApplyWetness(dayTime, dayTime is DayTime.Rain);
        LevelWeather.Set(dayTime is DayTime.Rain);
        TrafficManager.InstanceOrNull?.UpdateVehicleLights(dayTime.NeedsLights);
    }

    /// <summary>
    /// The environment belongs to the renderer, not to this map, so rain, heat and tint would
    /// otherwise outlast it.
    /// </summary>
    protected override void OnDestroyed() => LightingScenarioSwitcher.UnloadCurrentScenario(_renderer.Environment);

    private void Load(BakedLightingScenarioData scenario)
    {
        LightingScenarioSwitcher.LoadScenario(scenario, _renderer.Environment);
        Log.Info("LOADING LIGHTS REALLY ENDED");
    }
}
