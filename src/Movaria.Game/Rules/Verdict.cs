using System.Reflection;

namespace Movaria.Game.Rules;

/// <summary>Marks a class that keeps <see cref="Verdict"/>s in static fields, which the start checks against the table.</summary>
public interface IRewardPenaltyCapable;

/// <summary>Something that the driver is praised or blamed for.</summary>
/// <param name="Key">In the table of the <see cref="RewardPenaltyManager"/>, which says what it is worth.</param>
/// <param name="Reason">The key of the text that tells the driver.</param>
public sealed record Verdict(string Key, string Reason)
{
    public int Id => RewardPenaltyManager.GetKey(Key);

    public static IEnumerable<Verdict> FindAll() =>
        typeof(Verdict)
            .Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(IRewardPenaltyCapable)))
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.NonPublic))
            .Where(field => field.FieldType == typeof(Verdict))
            .Select(field => (Verdict)field.GetValue(null)!);
}
