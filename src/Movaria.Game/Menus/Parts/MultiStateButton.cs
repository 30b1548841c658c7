namespace Movaria.Game.Menus.Parts;

/// <summary>How a <see cref="MultiStateButton{TState}"/> looks in one state.</summary>
public sealed record ButtonState<TState>(TState State, ButtonKind Kind, Symbol? Icon = null);

/// <summary>A button whose look, label and effect follow the state of the thing it acts on: for sale, owned, chosen.</summary>
public class MultiStateButton<TState> : Button
    where TState : struct, Enum
{
    private readonly ButtonState<TState>[] _stateConfigurations;
    private readonly Dictionary<TState, Action?> _pressCallbacks = [];
    private readonly Dictionary<TState, Func<string>> _stateTexts = [];
    private readonly Dictionary<TState, string> _stateKeys = [];

    public MultiStateButton(params ButtonState<TState>[] stateConfigurations)
        : base("")
    {
        _stateConfigurations = stateConfigurations;
        Padding = new Edges(Space.L, 0);
        Clicked += () => _pressCallbacks.GetValueOrDefault(State)?.Invoke();
    }

    public TState State
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public void AddCallback(TState state, Action callback) => _pressCallbacks[state] = _pressCallbacks.GetValueOrDefault(state) + callback;

    public void RemoveCallback(TState state, Action callback) => _pressCallbacks[state] = _pressCallbacks.GetValueOrDefault(state) - callback;

    public void RemoveAllCallbacks(TState state) => _pressCallbacks.Remove(state);

    public void ClearCallbacks() => _pressCallbacks.Clear();

    /// <summary>Wins over a key for the same state.</summary>
    public void SetStateText(TState state, Func<string> textGetter) => _stateTexts[state] = textGetter;

    public void SetStateLocalizedString(TState state, string key) => _stateKeys[state] = key;

    public void Refresh()
    {
        var game = GameHost.Current;
        if (_stateConfigurations.Length == 0)
        {
            game.Log.Error("States were not setted up in editor!");
            return;
        }

        if (Array.Find(_stateConfigurations, configuration => configuration.State.Equals(State)) is not { } look)
        {
            game.Log.Error($"The state {State} was not set up in the editor!");
            return;
        }

        (Kind, Symbol) = (look.Kind, look.Icon);
        if (_stateTexts.TryGetValue(State, out var text))
            Text = text();
        else if (_stateKeys.TryGetValue(State, out string? key))
            Text = game.Get<Strings>().Get(key);
        else
            game.Log.Error($"There was no state text for the state {State}");
    }
}
