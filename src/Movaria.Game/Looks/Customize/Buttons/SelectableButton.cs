namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>One of several, of which the chosen one is lit.</summary>
public abstract class SelectableButton : ClickControl
{
    public bool IsSelected
    {
        get;
        set
        {
            field = value;
            OnStateChanged();
            Invalidate();
        }
    }

    protected override bool LeavesConfirmKey => IsSelected;

    protected virtual void OnStateChanged() { }
}
