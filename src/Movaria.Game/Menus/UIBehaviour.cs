using Movaria.Game.Core;

namespace Movaria.Game.Menus;

/// <summary>
/// A piece of interface that opens and closes. Its view is built anew at each opening and when the language changes,
/// so whatever must last is kept in the component, not in its controls.
/// </summary>
public abstract class UIBehaviour : Component, IStackedScreen
{
    [Inject]
    private UiRoot _root;

    [Inject]
    private Strings _strings;

    private readonly Element _view = new();
    private Screen _screen = null!;
    private CancellationTokenSource? _whileOpen;
    private Routine? _transition;
    private Element? _firstFocus;
    private string? _lastFocus;
    private bool _isAside;

    public bool IsOpen => _whileOpen is not null;

    /// <summary>Cancelled when this closes or is destroyed: for holds and work that belong to one opening.</summary>
    public CancellationToken UntilClosed => _whileOpen?.Token ?? new CancellationToken(true);

    /// <summary>False while it comes in or goes.</summary>
    public bool TakesInput => IsOpen && !_view.Inert;

    protected UiRoot Root => _root;

    protected Strings Strings => _strings;

    protected abstract ScreenDepth Depth { get; }

    /// <summary>Whether keys and gamepad stay inside while it is open.</summary>
    protected virtual bool IsModal => false;

    protected virtual bool TakesFocus => true;

    /// <summary>Whether it opens with the focus where it was when it closed.</summary>
    protected virtual bool RemembersFocus => false;

    /// <summary>Where the controls are that it remembers.</summary>
    protected virtual Element FocusArea => _view;

    protected virtual bool MakesSound => true;

    /// <inheritdoc cref="Element.UsesWasd"/>
    protected virtual bool UsesWasd => false;

    public void Open()
    {
        if (IsOpen || IsDestroyed)
            return;

        var opening = _whileOpen = new CancellationTokenSource();
        OnOpening();
        OnOpen();
        // It may have gone on to another screen already.
        if (_whileOpen != opening)
            return;

        _screen.Enabled = false;
        Fill();
        _screen.Enabled = true;
        if (TakesFocus)
            Root.Focus.Give(null);
        if (MakesSound)
            Root.Play(UiCue.Open);
        Begin(Appear());
    }

    public void Close()
    {
        if (!IsOpen)
            return;

        _lastFocus = RemembersFocus ? FocusedName() ?? _lastFocus : null;
        if (Root.Focus.Current?.IsInside(_view) == true)
            Root.Focus.Give(null);
        if (MakesSound)
            Root.Play(UiCue.Close);
        Begin(Disappear());
        EndOpening();
    }

    /// <summary>Gives the focus back after something that lay over this has gone.</summary>
    public void TakeFocus()
    {
        if (!IsOpen || _isAside || !TakesFocus || _view.Inert || !_view.IsInside(Root.InputScope))
            return;

        var remembered = _lastFocus is null ? null : _view.Find<Element>(_lastFocus) ?? FocusArea.Find<Element>(_lastFocus);
        // On a screen without any button the focus goes to the way back in the top bar.
        Root.Focus.Give(FirstIn(remembered) ?? FirstIn(_firstFocus) ?? FirstIn(_view) ?? FirstIn(Root.InputScope));

        Element? FirstIn(Element? part) => part is null ? null : Root.Focus.FirstIn(part);
    }

    /// <summary>Notes where the focus is, before something covers this.</summary>
    internal void RememberFocus() => _lastFocus = FocusedName() ?? _lastFocus;

    /// <summary>Has the focus start where it does at the first opening.</summary>
    protected void ForgetFocus() => _lastFocus = null;

    protected abstract Element Build();

    /// <summary>At each opening, before <see cref="Build"/>.</summary>
    protected virtual void OnOpen() { }

    /// <summary>When it has come in and takes input; never inside <see cref="Open"/>.</summary>
    protected virtual void OnBecameVisible() { }

    /// <summary>Also comes when it is destroyed while open.</summary>
    protected virtual void OnClose() { }

    /// <summary>What a whole kind of view does at each opening, out of reach of the single ones.</summary>
    private protected virtual void OnOpening() { }

    protected string Text(string key, params ReadOnlySpan<object?> values) => _strings.Get(key, values);

    /// <summary>Marks the control that has the focus at first.</summary>
    protected T Focused<T>(T control)
        where T : Element
    {
        _firstFocus = control;
        return control;
    }

    /// <summary>Binds a button to a transition, and hides it while that leads nowhere.</summary>
    protected T RegisterAction<T>(Enum action, T button, params Action[] preTransitionCallbacks)
        where T : ClickControl
    {
        button.Name ??= action.ToString();
        button.Visible = UIManager.CanExecute(action);
        return button.OnClick(() =>
        {
            if (!IsOpen)
                return;
            foreach (var callback in preTransitionCallbacks)
                callback();
            UIManager.ExecuteTransition(action);
        });
    }

    /// <summary>Hides the view, which stays open, under something that frosts the world; it comes back freshly built.</summary>
    protected void StepAside(CancellationToken until)
    {
        _isAside = true;
        _view.Children[0].Leave();
        until.Register(() =>
        {
            // When a whole level is unloaded, what this shows may already be gone: one frame later this is gone, too.
            if (IsOpen && Object.ActiveInHierarchy)
                Invoke(ComeBack, 0, realTime: true);
        });

        void ComeBack()
        {
            _isAside = false;
            Rebuild();
        }
    }

    protected void Rebuild()
    {
        if (!IsOpen || _isAside)
            return;

        bool hadFocus = Root.Focus.Current?.IsInside(_view) == true;
        RememberFocus();
        Fill();
        if (hadFocus || Root.Focus.Current is null)
            TakeFocus();
    }

    protected override void OnCreated()
    {
        (_view.Name, _view.UsesWasd) = (GetType().Name, UsesWasd);
        _screen = Object.Add(
            new Screen
            {
                Content = _view,
                Depth = Depth,
                Enabled = false,
            }
        );
        Listen(Strings.LocaleChanged, Rebuild);
    }

    protected override void OnDestroyed() => EndOpening();

    private string? FocusedName()
    {
        if (Root.Focus.Current is not { } focused || !focused.IsInside(FocusArea))
            return null;
        while (focused is { Name: null, Parent: { } parent })
            focused = parent;
        return focused == _view ? null : focused.Name;
    }

    private void Fill()
    {
        _firstFocus = null;
        _view.Clear();
        _view.Add(Build());
    }

    private void EndOpening()
    {
        if (_whileOpen is not { } opening)
            return;

        (_whileOpen, _view.IsModal, _isAside) = (null, false, false);
        opening.Cancel();
        OnClose();
    }

    private void Begin(IEnumerator<Wait> transition)
    {
        _transition?.Stop();
        _view.Inert = true;
        _transition = StartRoutine(transition);
    }

    private IEnumerator<Wait> Appear()
    {
        (_view.IsModal, _view.Opacity) = (IsModal, 0);
        // Any delay takes a frame: building the view and painting it for the first time don't fall into the same one.
        _view.FadeTo(1, Tempo.Panel, delay: float.Epsilon);
        yield return Wait.RealSeconds(Tempo.Deaf);
        if (Root.Cover is not null)
            yield return Wait.Until(() => Root.Cover is null, Wait.Forever);
        _view.Inert = false;
        if (TakesFocus)
            RaycastHandler.InstanceOrNull?.EnableGlobalRaycast();
        // Where nothing is marked, a dialog inside may have given it to a control of its own by now.
        if (_firstFocus is not null || _lastFocus is not null || Root.Focus.Current?.IsInside(_view) != true)
            TakeFocus();
        OnBecameVisible();
    }

    private IEnumerator<Wait> Disappear()
    {
        _view.FadeTo(0, Tempo.Leave);
        // Not by the clock: after a slow frame the next view would not be there yet.
        yield return Wait.Until(() => _view.Opacity == 0, atMost: 2);
        _screen.Enabled = false;
        _view.Clear();
    }
}
