namespace Movaria.Game.Developer;

/// <summary>
/// A button that only developers see. It is found by being there, so each feature brings its own; it says in the log what it
/// has done. Its caption needs no translation.
/// </summary>
public abstract class DeveloperTool(string caption)
{
    public string Caption => caption;

    /// <summary>False where it could do nothing, such as outside a session.</summary>
    public virtual bool IsOffered => true;

    public abstract void Run();

    /// <summary>Buttons for all that can be done now.</summary>
    internal static Element Buttons(DeveloperMode mode, int inARow)
    {
        var tools = mode.Tools.Where(tool => tool.IsOffered);
        return new Column(Space.S).Holding([
            .. tools
                .Chunk(inARow)
                .Select(row =>
                    new Row(Space.S).Holding([.. row.Select(tool => new Button(tool.Caption).Named(tool.GetType().Name).OnClick(tool.Run).Grows())])
                ),
        ]);
    }
}
