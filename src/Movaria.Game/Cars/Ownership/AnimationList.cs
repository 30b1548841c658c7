namespace Movaria.Game.Cars.Ownership;

/// <summary>The emotes that there are.</summary>
public sealed record AnimationList(AnimationList.AnimationConfig[] Animations)
{
    public const string Address = "people/emotes";

    /// <param name="TriggerName">Its movement, its price and what the inventory knows it by.</param>
    /// <param name="IsFree">Everybody has it.</param>
    public sealed record AnimationConfig(string TriggerName, bool IsFree = false)
    {
        public string TextKey => TriggerName.ToUpperInvariant();
    }
}
