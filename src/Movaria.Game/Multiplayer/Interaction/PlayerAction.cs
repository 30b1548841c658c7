using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.Interaction;

internal enum PlayerActionPlace
{
    Challenge,
    Teleport,
    Mute,
    AddFriend,
}

/// <summary>Something to do with another player, wherever he is: from the list of players and from the map. It is found by being there.</summary>
internal abstract class PlayerAction(PlayerActionPlace place, Symbol symbol)
{
    /// <summary>Where the player chose it, for <see cref="Press"/>.</summary>
    public const string FromList = "player_list",
        FromMap = "map";

    public PlayerActionPlace Place => place;

    /// <summary>Done at once: the list stays open for more of it.</summary>
    public virtual bool KeepsListOpen => false;

    public string Name => $"{Place}";

    protected static GameHost Game => GameHost.Current;

    public virtual Symbol SymbolOf(NetworkPlayer player) => symbol;

    public abstract string TextKey(NetworkPlayer player);

    /// <summary>Asked when the list or the panel opens.</summary>
    public virtual bool IsOffered(NetworkPlayer player) => true;

    /// <summary>Asked in each frame: false greys it out.</summary>
    public virtual bool IsAvailable(NetworkPlayer player) => true;

    /// <summary>The panel has closed, and the list, too, unless the action keeps it open.</summary>
    public abstract void Press(NetworkPlayer player, string source);
}

/// <summary>All that can be done with another player.</summary>
internal sealed class PlayerActions
{
    private readonly PlayerAction[] _all = [.. Feature.FindAll<PlayerAction>(typeof(PlayerActions).Assembly).OrderBy(action => action.Place)];

    /// <summary>Who of them says yes to a player keeps him from being visited: he is in a race.</summary>
    public List<Func<NetworkPlayer, bool>> Occupations { get; } = [];

    public bool IsBusy(NetworkPlayer player)
    {
        foreach (var occupies in Occupations)
        {
            if (occupies(player))
                return true;
        }

        return false;
    }

    /// <param name="close">Closes what the buttons are on.</param>
    public IEnumerable<Button> ButtonsFor(NetworkPlayer player, Action close) =>
        _all.Where(action => action.IsOffered(player))
            .Select(action => new AvailabilityAwareButton(action, player, isShort: false, PlayerAction.FromMap, close));

    /// <summary>
    /// For a line of a list, without words, which appear under the mouse. What is offered only with other players of the list
    /// leaves a gap, so that equal buttons stand below each other.
    /// </summary>
    public IEnumerable<Element> ShortButtonsFor(NetworkPlayer player, IReadOnlyList<NetworkPlayer> list, Action close) =>
        _all.Where(action => list.Any(action.IsOffered))
            .Select(action =>
                action.IsOffered(player)
                    ? new AvailabilityAwareButton(action, player, isShort: true, PlayerAction.FromList, close)
                    : new Element().Size(48, 48)
            );
}
