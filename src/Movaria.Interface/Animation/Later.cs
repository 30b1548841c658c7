namespace Movaria.Interface.Animation;

/// <summary>Does something once after a while, unless its element has left the tree by then.</summary>
internal sealed class Later(Element owner, float seconds, Action<Element> action) : ITicker
{
    public bool Tick(float passed)
    {
        if (owner.Root is null)
            return false;
        seconds -= passed;
        if (seconds > 0)
            return true;
        action(owner);
        return false;
    }
}
