namespace Movaria.Interface.Popups;

/// <summary>A dialog: its content sits in the middle of a frosted, darkened window.</summary>
public sealed class Popup(Element content)
{
    public Element Content { get; } = content;

    /// <summary>Whether "back" or a press beside it may close it.</summary>
    public bool Dismissible { get; init; } = true;

    /// <summary>Shown before waiting popups of a lower priority: a lost connection must not queue behind a gift.</summary>
    public int Priority { get; init; }
    public event Action? Closed;

    internal void RaiseClosed() => Closed?.Invoke();
}
