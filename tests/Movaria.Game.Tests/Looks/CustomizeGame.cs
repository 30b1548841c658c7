using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Looks;
using Movaria.Plays.Looks;

namespace Movaria.Game.Tests.Looks;

/// <summary>A game on the customize screen, worked by the names of its controls.</summary>
internal sealed class CustomizeGame : IDisposable
{
    /// <param name="isGreeted">Whether he is new to everything but the game's first start.</param>
    public CustomizeGame(string? saveFolder = null, bool isGreeted = false)
    {
        Game = new(new CustomizeOpening(), new GameOptions { SaveFolder = saveFolder, GreetsPlayer = isGreeted }, host =>
        {
            host.Get<Preferences>().Set("FirstTimeEntry", 1);
            host.Get<Preferences>().Set("PolicyAccepted", 1);
        });
        GameEconomyManager.Instance.SetMoney(50_000);
    }

    public StartedGame Game { get; }

    public VehicleTuningController Tuning => Game.Host.Get<VehicleTuningController>();

    public BaseCustomizableVehicle Car => Tuning.CurrentVehicle!;

    public TuningData Saved => Tuning.GetSavedTuningData(Car);

    public int Spent => 50_000 - GameEconomyManager.Instance.GetMoney();

    /// <summary>Null while it is hidden.</summary>
    public string? Offer => Find<Button>("TuningButton") is { Visible: true } button ? button.Text : null;

    public T Find<T>(string name)
        where T : Element => Game.Host.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<T>(name)).OfType<T>().First();

    /// <summary>All in one frame, and as with a pointer.</summary>
    public void Press(params string[] names)
    {
        var focus = Game.Host.Get<UiRoot>().Focus;
        focus.Set(focus.Current, showRing: false);
        foreach (string name in names)
            Find<ClickControl>(name).Click();
    }

    public void Show(string car) => Game.Host.Finish(new CustomizeOpening { Car = car }.Open(Game.Host));

    public void AwaitCar() => Game.Host.Finish(Arrival());

    public void Dispose() => Game.Dispose();

    private static async Task Arrival() => await Wait.Until(() => !GarageCarSpawner.Instance.IsBusy, Wait.Forever);
}
