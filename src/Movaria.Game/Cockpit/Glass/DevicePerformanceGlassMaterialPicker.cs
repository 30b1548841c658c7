using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Game.City.Weather;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Cockpit.Glass;

/// <summary>
/// Raindrops on the panes of a car while it rains, seen from inside and outside. How fine they are depends on the
/// quality. Under a roof they stay as they are.
/// </summary>
public sealed class DevicePerformanceGlassMaterialPicker(Workshop workshop) : Component
{
    /// <summary>In metres; from farther away the drops would be a dim film.</summary>
    private const float SeenOnOthers = 30;

    private readonly List<SceneObject> _panes = [];
    private bool _isRaining,
        _isPaused,
        _isPrepared;

    /// <summary>False for another player's car: nobody looks through its windscreen.</summary>
    public bool HasWiperMask { get; init; } = true;

    public WiperMask? WiperMask { get; private set; }

    protected override void OnCreated()
    {
        _isPaused = RainManager.IsExternallyRainBlocked;
        _isRaining = RainManager.InstanceOrNull is { IsFalling: true };
        Listen(RainManager.OnRainStateChanged, ToggleRainEffect);
        Listen(RainManager.OnPauseRain, UpdatePauseState);
        // Behind the loading screen nobody waits for it. Another player's car gives up its geometry right after this.
        if (LevelManager.InstanceOrNull?.IsRaining() == true)
            Prepare(HasWiperMask ? null : workshop.Model).Forget();
    }

    private void ToggleRainEffect(bool isRaining)
    {
        _isRaining = isRaining;
        if (isRaining && !_isPrepared && HasWiperMask)
            Prepare().Forget();
        Show();
    }

    private void UpdatePauseState(bool paused)
    {
        _isPaused = paused;
        Show();
    }

    private void Show()
    {
        foreach (var pane in _panes)
            pane.Active = _isRaining || _isPaused;
    }

    private async Task Prepare(CarModel? model = null)
    {
        _isPrepared = true;
        var (car, glass, windscreen, side) = await GameHost.Current.Dispatcher.InBackground(() =>
        {
            var car = model ?? workshop.Model;
            var cut = new WetGlass(car, HasWiperMask);
            return (car, cut, new PackedModel(cut.Windscreen).KeepWhole(), new PackedModel(cut.SideWindows).KeepWhole());
        });
        UntilDestroyed.ThrowIfCancellationRequested();
        if (windscreen.IsEmpty && side.IsEmpty)
        {
            Log.Info($"Missing windshield renderers on {Object.Name}. Disabling {nameof(DevicePerformanceGlassMaterialPicker)}.");
            Enabled = false;
            return;
        }

        if (HasWiperMask)
            WiperMask = Object.Add(
                new WiperMask { Glass = glass, Arms = [.. car.Parts.Where(part => part.Slot is Slot.WiperLeft or Slot.WiperRight)] }
            );
        Add(Object, windscreen);
        Add(Object.AddChild("SideWindows", sides => sides.Add(new WindshieldPerformanceActivator())), side);
        Show();
    }

    private void Add(SceneObject home, PackedModel packed)
    {
        if (packed.IsEmpty)
            return;

        var pane = home.AddChild("Water");
        var drawn = pane.Add(new MeshView { Packed = packed, CastsShadow = false }).Drawn;
        drawn.Change("WetGlass", standard => standard with { Flakes = LevelDetail.Current.HasFineDrops ? 1 : 0 });
        if (WiperMask.Alive is { } mask)
            drawn.SetTexture("WetGlass", mask.Splatmap);
        else
            drawn.DrawDistance = SeenOnOthers;
        _panes.Add(pane);
    }
}
