using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Where a player begins among others.</summary>
internal static class SessionStarts
{
    /// <summary>Metres between two cars that stand one behind the other.</summary>
    private const float Room = 12;

    /// <summary>
    /// Everybody has a place of his own, by his seat: two who come at the same moment don't see each other yet. From room
    /// to room they begin elsewhere.
    /// </summary>
    public static Transform Find(IReadOnlyList<Transform> places, NetSession session)
    {
        var taken = session.Objects.OfType<NetworkCar>().Where(car => car is { IsMine: false, Motion.HasSamples: true }).ToList();
        int first = session.RoomName.Sum(letter => letter) + session.Find(session.LocalPlayer)!.Seat;
        var inTurn = Enumerable.Range(0, places.Count).Select(turn => places[(first + turn) % places.Count]).ToList();
        return inTurn.Find(IsFree) ?? inTurn[0];

        bool IsFree(Transform place) => taken.TrueForAll(car => Vector3.Distance(car.Motion.At(session.Now).Position, place.Position) > Room);
    }
}
