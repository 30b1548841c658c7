namespace Movaria.Game.Menus.Parts;

/// <summary>
/// Something that a control can offer by name now and do later. Most controls take the action itself; this is for one that
/// lists many.
/// </summary>
public class Command(string id, Action actionToExecute, params object[] args)
{
    public string Id => id;

    public object[] Args => args;

    public virtual void Execute() => actionToExecute();
}
