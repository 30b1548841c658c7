using SkiaSharp;

namespace Movaria.Interface.Tests;

/// <summary>A root with one element on it, and hands to use it with.</summary>
internal sealed class Stage
{
    public Stage(Element content, int width = 1280, int height = 720)
    {
        Root = new UiRoot();
        Root.Resize(width, height);
        Root.Screen.Content.Add(content);
        Run(0.01f);
    }

    public UiRoot Root { get; }

    public void Run(float seconds)
    {
        for (var left = seconds; left > 0; left -= 1 / 60f)
            Root.Update(Math.Min(left, 1 / 60f));
    }

    public static SKPoint Middle(Element element)
    {
        var area = element.ToLayer(element.LocalBounds);
        return new SKPoint(area.MidX, area.MidY);
    }

    public void Click(Element element, int pointer = 0)
    {
        Root.Pointers.Down(pointer, Middle(element));
        Root.Pointers.Up(pointer, Middle(element));
    }

    public void Drag(SKPoint from, SKPoint to, int pointer = 0, bool release = true)
    {
        Root.Pointers.Down(pointer, from);
        for (var i = 1; i <= 10; i++)
        {
            Root.Pointers.Move(pointer, new SKPoint(from.X + (to.X - from.X) * i / 10, from.Y + (to.Y - from.Y) * i / 10));
            Run(1 / 60f);
        }
        if (release)
            Root.Pointers.Up(pointer, to);
    }

    public void Key(UiKey key) => Root.Focus.Key(new KeyEvent { Key = key });
}
