namespace Movaria.Game.Menus;

/// <summary>What closes when the dark ground behind it is clicked.</summary>
public interface IPopup
{
    void CloseOnBlack();
}

/// <summary>Lies over a screen or the driving display. Panels stack, and close themselves.</summary>
public abstract class BasePanel : UIBehaviour
{
    protected override ScreenDepth Depth => ScreenDepth.Panel;

    protected override bool IsModal => true;

    protected override bool TakesFocus => IsModal;

    /// <summary>"Back" was pressed while this is the topmost panel.</summary>
    public virtual void OnBackPressed() => Close();

    protected override void OnCreated()
    {
        base.OnCreated();
        UIManager.InitGO();
    }

    /// <summary>Content on frosted, darkened ground that lets no click through.</summary>
    protected Element Overlay(Element content)
    {
        content.Solid = true;
        return new Element { new Backdrop(this as IPopup).Named("Overlay"), content };
    }

    private protected override void OnOpening() => UIManager.Instance.AddOpenPanel(this);

    private sealed class Backdrop : Element
    {
        private readonly IPopup? _popup;

        public Backdrop(IPopup? popup)
        {
            _popup = popup;
            Add(Plates.Curtain());
        }

        protected override void OnPointerDown(ref PointerEvent e)
        {
            if (e.Button == PointerButton.Primary)
                _popup?.CloseOnBlack();
        }
    }
}
