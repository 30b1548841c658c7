namespace Movaria.Game.Menus.Parts;

/// <summary>A dot beside an entry of the menu, which pulses while something waits for the player there.</summary>
internal sealed class AttentionMark : Element, ITicker
{
    private const float Dot = 14;

    private readonly Func<bool> _isWaiting;
    private float _time;

    public AttentionMark(string name, Func<bool> isWaiting)
    {
        (Width, Height, Name, _isWaiting) = (Dot, Dot, name, isWaiting);
        // It moves in every frame, and the menu behind it doesn't.
        (Floats, IsOnTop) = (true, true);
        Tick(0);
    }

    protected override float Overhang => Dot;

    public bool Tick(float seconds)
    {
        _time += seconds;
        bool isWaiting = _isWaiting();
        Opacity = isWaiting ? 1 : 0;
        if (isWaiting)
            Zoom = 1 + 0.2f * MathF.Sin(_time * 4);
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void Paint(Painter painter) => painter.Fill(LocalBounds, Palette.Amber, Dot / 2);
}
