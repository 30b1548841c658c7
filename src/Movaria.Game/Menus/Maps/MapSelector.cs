using Movaria.Game.Cars;
using Movaria.Game.Progress;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>The strip of maps for one game mode. Each selection, also one by code, is written into the plan.</summary>
public sealed class MapSelector : Element
{
    private readonly List<UIMapCard> _cards = [];
    private readonly ScrollView _strip = new(horizontal: true) { ShowsBar = false };

    /// <param name="limitsOf">By default what the maps ask for and the player's cars don't have.</param>
    public MapSelector(GameStateID mode, IEnumerable<UIMapCardData> maps, Func<string, MapLimits>? limitsOf = null)
    {
        var game = GameHost.Current;
        limitsOf ??= map => MapLimits.Of(GameHost.Find<IMapRestrictions>()?.GetMapRestriction(map), game.World.Find<CarsManager>()!);
        var vehicleType = GameStateManager.Instance.Plan.VehicleType;
        foreach (var map in maps)
        {
            bool isNew = game.Get<NewItemsHolder>().DisplayNewMapLabel(mode, map.MapName, vehicleType);
            var card = new UIMapCard(map, limitsOf(map.MapName), isNew, game.Get<Strings>());
            _cards.Add(card.OnClick(() => Select(card)));
        }

        Height = 132;
        // One map is no choice.
        Visible = _cards.Count > 1;
        Add(
            new Row(Space.Xs)
            {
                new Button("", icon: Symbol.ChevronLeft).Named("PreviousMap").OnClick(SelectPrevious),
                // What was chosen last may lie beyond the strip's end.
                _strip.Holding(new Row(Space.M).Holding([.. _cards]).Pad(10)).Grows().After(0.12f, _ => RevealChosen()),
                new Button("", icon: Symbol.ChevronRight).Named("NextMap").OnClick(SelectNext),
            }.Packs(Align.Center)
        );
    }

    public event Action<UIMapCardData>? OnSelectedMapChanged;

    public UIMapCardData? SelectedMap => _cards.Find(card => card.IsChosen)?.Map;

    /// <summary>The map of that name if it is open to the player, else the first one that is.</summary>
    public void Select(string? mapName = null) =>
        Select(_cards.Find(card => card.IsOpen && card.Map.MapName == mapName) ?? _cards.Find(card => card.IsOpen));

    /// <summary>On the chosen map's card, if there is a time for so many laps.</summary>
    public void DisplayBestTime(int laps)
    {
        foreach (var card in _cards)
            card.ShowBestTime(card.IsChosen && BestRaceTimesDataHandler.LoadBestTime(card.Map.MapName, laps, out var time) ? time : null);
    }

    public void SelectNext() => Step(1, _cards.SkipWhile(card => !card.IsChosen).Skip(1).FirstOrDefault(card => card.IsOpen));

    public void SelectPrevious() => Step(-1, _cards.TakeWhile(card => !card.IsChosen).LastOrDefault(card => card.IsOpen));

    /// <summary>Beyond the last open map it only scrolls on, so that the player sees what the locked ones ask for.</summary>
    private void Step(int way, UIMapCard? open)
    {
        if (open is null)
            _strip.ScrollTo(_strip.Offset + way * _strip.ViewLength / 2);
        else
            Select(open);
    }

    private void Select(UIMapCard? chosen)
    {
        if (chosen is not { IsOpen: true })
            return;

        foreach (var card in _cards)
            card.IsChosen = card == chosen;
        if (Root is not null)
            RevealChosen();
        LevelManager.Instance.SetMap(chosen.Map.MapName);
        OnSelectedMapChanged?.Invoke(chosen.Map);
    }

    private void RevealChosen()
    {
        if (_cards.Find(card => card.IsChosen) is { } chosen)
            _strip.Reveal(chosen);
    }
}
