namespace Movaria.Interface.Popups;

/// <summary>A dialog: its content sits in the middle of a frosted, darkened window. "Back" or a press beside it closes it.</summary>
public sealed class Popup(Element content)
{
    public Element Content { get; } = content;

    public event Action? Closed;

    internal void RaiseClosed() => Closed?.Invoke();
}
