namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>The keys of the tips' texts.</summary>
internal sealed record LoadingScreenTips(string[] Tips);

/// <summary>Shows a tip, and another one every few seconds.</summary>
internal sealed class LoadingScreenTipHandler : Component
{
    private const float IntervalSwitchTips = 4;

    [Inject]
    private Assets _assets;

    [Inject]
    private Strings _strings;
    private string[] _tips = [];
    private int _currentTipIndex;

    public required Label Text { get; init; }

    protected override void OnCreated()
    {
        _tips = _assets.Get<LoadingScreenTips>("loading/tips").Tips;
        Text.Visible = _tips.Length > 0;
        if (_tips.Length == 0)
            return;

        // The first tip of the list is never the first to be shown.
        _currentTipIndex = _tips.Length > 1 ? Random.Shared.Next(1, _tips.Length) : 0;
        ShowTip();
        Listen(Strings.LocaleChanged, ShowTip);
        if (_tips.Length > 1)
            StartRoutine(ChangeTip());
    }

    private IEnumerator<Wait> ChangeTip()
    {
        while (true)
        {
            yield return Wait.RealSeconds(IntervalSwitchTips);
            _currentTipIndex = (_currentTipIndex + Random.Shared.Next(1, _tips.Length)) % _tips.Length;
            ShowTip();
            Text.EnterFrom(Space.M, 0);
        }
    }

    private void ShowTip() => Text.Text = _strings.Get(_tips[_currentTipIndex]);
}
