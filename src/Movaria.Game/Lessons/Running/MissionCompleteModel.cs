using Movaria.Game.Core;

namespace Movaria.Game.Lessons.Running;

/// <summary>How the last mission went.</summary>
public sealed class MissionCompleteModel : BaseModel
{
    public Observable<MissionCompleteType> CompleteType { get; } = new(MissionCompleteType.Canceled);

    public Observable<MissionType> CompletedMissionType { get; } = new(MissionType.None);

    public Observable<int> CreditsEarned { get; } = new(0);

    /// <inheritdoc cref="MissionManager.MissionXP"/>
    public Observable<int> XPEarned { get; } = new(0);

    /// <summary>Mistakes that good driving has made up for. In lessons nothing does, so it stays 0.</summary>
    public Observable<int> ForgivenessEarned { get; } = new(0);

    /// <summary>In metres.</summary>
    public Observable<float> TraveledDistance { get; } = new(0);

    public void Reset()
    {
        CompleteType.Set(MissionCompleteType.Canceled);
        CreditsEarned.Set(0);
        XPEarned.Set(0);
        ForgivenessEarned.Set(0);
        CompletedMissionType.Set(MissionType.None);
        TraveledDistance.Set(0);
        SetDirty();
    }
}
