using Movaria.Game.Developer;
using Movaria.Game.Economy;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Progress;
using Movaria.Game.Rewards.Daily;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Career;

/// <summary>Edits the saved progress: for trying out what comes late in the game.</summary>
public sealed class ProgressionCheatMenu : BasePanel
{
    private const int MostMissions = 20,
        SixthDay = 5;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private Assets _assets;

    [Inject]
    private MissionsCatalog _catalog;

    private string[] _maps = [];
    private int _map,
        _unlockUntilIndex;
    private Label _indexText = null!;

    public void IncreaseIndex() => SetIndex(_unlockUntilIndex + 1);

    public void DecreaseIndex() => SetIndex(_unlockUntilIndex - 1);

    /// <summary>The first lessons of the map, with all stars, for the kind of vehicle that was chosen last.</summary>
    public void Unlock()
    {
        var vehicleType = GameStateManager.Instance.Plan.VehicleType;
        foreach (var lesson in _catalog.GetMissions(vehicleType, _maps[_map]).Take(_unlockUntilIndex))
            ProgressionMissionManager.Instance.AddMissionInfo(vehicleType, _maps[_map], new MissionInfo(lesson.Id, 3));
        SaveProgress();
    }

    /// <summary>Only the results with cars.</summary>
    public void CheatClear()
    {
        ProgressionMissionManager.Instance.CheatClear(_maps[_map]);
        SaveProgress();
    }

    protected override Element Build()
    {
        _maps = [.. MapsListsContainer.From(_assets).GetMapsList(GameStateID.Missions).Select(map => map.MapName)];
        var maps = new DropDown(_map, _maps).Named("CheatMap");
        maps.Changed += map => _map = map;
        _indexText = new Label($"{_unlockUntilIndex}", TypeScale.Figure).Centered().Named("CheatIndex");
        var content = new Column(Space.S)
        {
            new Label("Progress", TypeScale.Title),
            maps,
            new Row(Space.S)
            {
                Do("−", DecreaseIndex),
                _indexText.Wide(60),
                Do("+", IncreaseIndex),
                Do("Pass so many lessons", Unlock).Grows(),
            }.Packs(Align.Center),
            Do("Forget this map's lessons", CheatClear),
            Do("Sixth daily reward", () => DailyRewardsManager.Instance.ResetRewards(SixthDay)),
            Do("One voucher", GameEconomyManager.Instance.AddVoucher),
            Do("No money", GameEconomyManager.Instance.ResetCurrencies),
            Do("100,000,000 money", GameEconomyManager.Instance.AddCurrency),
            Focused(new Button("Close", ButtonKind.Primary).Named("CloseCheats").OnClick(Close)),
        };
        return Overlay(
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(content)
                .Pad(Space.L)
                .Wide(480)
                .Pin(Anchor.Center)
        );
    }

    private static Button Do(string caption, Action action) => new Button(caption).Named(caption).OnClick(action);

    private void SetIndex(int index) => _indexText.Text = $"{_unlockUntilIndex = Math.Clamp(index, 0, MostMissions)}";

    private void SaveProgress()
    {
        _saves.GetDataHandler<ProgressDataHandler>().SaveAndFlush();
        Publish(Topics.Mission.PROGRESS_EDITED);
    }
}

internal sealed class ToggleMenu() : DeveloperTool("Progress …")
{
    public override void Run()
    {
        var world = GameHost.Current.World;
        var menu = world.Find<ProgressionCheatMenu>() ?? world.Create("Cheats").Add(new ProgressionCheatMenu());
        if (menu.IsOpen)
            menu.Close();
        else
            menu.Open();
    }
}
