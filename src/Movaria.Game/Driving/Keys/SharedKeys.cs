namespace Movaria.Game.Driving.Keys;

/// <summary>Knows which features answer the optional actions, and which action gets a key that several share.</summary>
internal sealed class SharedKeys
{
    private static readonly DrivingBinding[] Optional = [.. DrivingBinding.All.Where(binding => binding.IsOptional)];

    private readonly Dictionary<DrivingAction, Func<bool>> _answers = [];

    // Asked once a frame, so that the press that gets the player into his car doesn't couple the trailer behind it as well.
    private readonly Dictionary<DrivingAction, bool> _atHand = [];

    public void Answer(DrivingAction action, Func<bool> isAtHand) => _answers[action] = isAtHand;

    public bool IsAnswered(DrivingBinding binding) => !binding.IsOptional || _answers.ContainsKey(binding.Action);

    public void EndFrame() => _atHand.Clear();

    /// <summary>Ask it of a key or button that is down; most frames have none.</summary>
    public bool Has(DrivingBinding binding, Key key, PadInput pad = default)
    {
        foreach (var rival in Optional)
        {
            if (rival == binding)
                return IsAtHand(rival);
            bool isShared = key == Key.None ? rival.Pad == pad : key == rival.Key || key == rival.OtherKey;
            if (isShared && IsAtHand(rival))
                return false;
        }

        return true;
    }

    private bool IsAtHand(DrivingBinding binding)
    {
        if (!IsAnswered(binding))
            return false;

        if (!_atHand.TryGetValue(binding.Action, out bool isAtHand))
            _atHand[binding.Action] = isAtHand = _answers[binding.Action]();
        return isAtHand;
    }
}
