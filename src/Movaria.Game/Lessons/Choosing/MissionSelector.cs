/*
 * Keeps one card chosen among a map's lessons and reports a change through MissionSelected. Clicks
 * and arrow keys both end in Choose. The constructor sets Selected without raising the event, so
 * an owner reads the first choice from the property.
 */
namespace Movaria.Game.Lessons.Choosing;

/// <summary>The lessons of one map. Up and down choose one; it starts at the first that is still to be passed.</summary>
public sealed class MissionSelector : ScrollView
{
    private readonly List<UIMissionCard> _missionCards;

    /// <param name="selectedMission">From 1; 0 leaves the choice to the list.</param>
    public MissionSelector(IReadOnlyList<UIMissionInfoData> missions, int selectedMission, Strings strings)
    {
        _missionCards = [.. missions.Select(mission => new UIMissionCard(mission, strings))];
        foreach (var card in _missionCards)
            card.OnClick(() => Choose(card));
        Add(new Column(Space.Xs).Holding([.. _missionCards]).StaggerChildren(-40, 0).Pad(Space.S));

        // Tries the place asked for, then the first unlocked lesson, then the last one, as when
        // all are passed. The list must not be empty, or the last step throws.
        Selected = missions.FirstOrDefault(mission => mission.Mission.Place == selectedMission)
            ?? missions.FirstOrDefault(mission => mission.MissionState == MissionState.Unlocked)
            ?? missions[^1];
        SelectedCard.IsChosen = true;
    }

    public event Action<UIMissionInfoData>? MissionSelected;

    public UIMissionInfoData Selected { get; private set; }

    private UIMissionCard SelectedCard => _missionCards.Find(card => card.Data == Selected)!;

    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Up or UiKey.Down))
            return;
        // Past either end the index falls outside the list, and the key stays unhandled.
        if (_missionCards.ElementAtOrDefault(_missionCards.IndexOf(SelectedCard) + (e.Key == UiKey.Up ? -1 : 1)) is not { } neighbour)
            return;

        e.Handled = true;
        Root?.Play(UiCue.Hover);
        Choose(neighbour, showRing: true);
    }

    private void Choose(UIMissionCard chosen, bool showRing = false)
    {
        foreach (var card in _missionCards)
            card.IsChosen = card == chosen;
        // Has to follow the loop, as a card is focusable only while it is chosen.
        Root?.Focus.Set(chosen, showRing);
        if (Selected != chosen.Data)
            MissionSelected?.Invoke(Selected = chosen.Data);
    }
}
