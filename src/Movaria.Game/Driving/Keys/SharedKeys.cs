namespace Movaria.Game.Driving.Keys;

/// <summary>Who answers the optional actions, and which action has a key that several share.</summary>
internal sealed class SharedKeys
{
    private static readonly DrivingBinding[] Optional = [.. DrivingBinding.All.Where(binding => binding.IsOptional)];

    private readonly Dictionary<DrivingAction, (Func<bool> IsAtHand, CancellationToken Until)> _answers = [];

    public void Answer(DrivingAction action, Func<bool> isAtHand, CancellationToken until) => _answers[action] = (isAtHand, until);

    public bool IsAnswered(DrivingBinding binding) =>
        !binding.IsOptional || (_answers.TryGetValue(binding.Action, out var answer) && !answer.Until.IsCancellationRequested);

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

    private bool IsAtHand(DrivingBinding binding) => IsAnswered(binding) && _answers[binding.Action].IsAtHand();
}
