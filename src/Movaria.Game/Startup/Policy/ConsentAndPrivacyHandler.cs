namespace Movaria.Game.Startup.Policy;

/// <summary>Waits for the player to say how old he is. For whoever may offer something only from an age on.</summary>
public sealed class ConsentAndPrivacyHandler : MessagingBase
{
    private readonly UIAgeSlider _uiAgeSlider;
    private readonly Log _log;
    private readonly TaskCompletionSource<int> _playerAge = new();

    public ConsentAndPrivacyHandler(UIAgeSlider ageSlider, Messenger messenger, Log log)
        : base(messenger)
    {
        (_uiAgeSlider, _log) = (ageSlider, log);
        Subscribe(Topics.Policy.AGE_CONFIRMED, OnAgeConfirmed);
    }

    public bool IsRunning { get; private set; }

    /// <returns>His age in years.</returns>
    public async Task<int> ShowConsentAndPrivacy()
    {
        IsRunning = true;
        try
        {
            int age = await ShowAgePopup();
            _log.Info("Age selected");
            return age;
        }
        finally
        {
            IsRunning = false;
        }
    }

    private Task<int> ShowAgePopup()
    {
        _uiAgeSlider.Open();
        return _playerAge.Task;
    }

    private void OnAgeConfirmed(int age)
    {
        _playerAge.TrySetResult(age);
        UnsubscribeAll();
    }
}
