namespace Movaria.Interface.Animation;

/// <summary>Ready-made entrance animations for panels and lists, so that all screens appear alike.</summary>
public static class Entrances
{
    public static T EnterFrom<T>(this T element, float dx, float dy, float delay = 0)
        where T : Element
    {
        element.WhenAttached(e =>
        {
            e.Opacity = 0;
            e.ShiftX = dx;
            e.ShiftY = dy;
            e.FadeTo(1, Tempo.Panel, delay);
            e.SlideTo(0, 0, Tempo.Panel, delay);
        });
        return element;
    }

    /// <summary>Lets the children of a row, column or grid follow one another in.</summary>
    public static T StaggerChildren<T>(this T container, float dx, float dy, float delay = 0)
        where T : Element
    {
        for (var i = 0; i < container.Children.Count; i++)
            container.Children[i].EnterFrom(dx, dy, delay + i * Tempo.Stagger);
        return container;
    }

    public static T After<T>(this T element, float seconds, Action<Element> action)
        where T : Element
    {
        element.WhenAttached(e => e.Root!.AddTicker(new Later(e, seconds, action)));
        return element;
    }

    /// <summary>Takes no more input, fades and is removed.</summary>
    public static void Leave(this Element element)
    {
        element.Inert = true;
        element.FadeTo(0, Tempo.Leave);
        element.After(Tempo.Leave.Seconds, e => e.RemoveFromParent());
    }

    /// <summary>For notes that go by themselves.</summary>
    public static T LeaveAfter<T>(this T element, float seconds)
        where T : Element => element.After(seconds, e => e.FadeTo(0, Tempo.Panel)).After(seconds + Tempo.Panel.Seconds, e => e.RemoveFromParent());
}
