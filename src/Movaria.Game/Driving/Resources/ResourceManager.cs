namespace Movaria.Game.Driving.Resources;

/// <summary>Something that the player's car uses up, from 1 (full, intact) down to 0.</summary>
public abstract class ResourceManager<T> : Manager<T>
    where T : ResourceManager<T>, new()
{
    private float _resourceValue = 1;
    private bool _isConsumed = true;

    public float GetResourceValue() => _resourceValue;

    /// <param name="positive">True adds, false takes. Only taking can be switched off: what was paid for is always given.</param>
    public void TakeResource(float value, bool positive)
    {
        if (positive || _isConsumed)
            UpdateResourceValue(Math.Clamp(_resourceValue + (positive ? value : -value), 0, 1));
    }

    public void UpdateResourceValue(float newValue)
    {
        _resourceValue = newValue;
        OnValueChanged(newValue);
    }

    /// <summary>Switches consumption on or off.</summary>
    public void SetEnabled(bool enabled)
    {
        _isConsumed = enabled;
        Log.Info(enabled ? "The Resource has been enabled." : "The Resource has been disabled");
    }

    public void ToggleDebugEnabled() => SetEnabled(!_isConsumed);

    protected abstract void OnValueChanged(float newValue);
}
