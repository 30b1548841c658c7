using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Navigation;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Another player on the maps. It blinks between his colour and white, so that nobody takes it for a place.</summary>
internal sealed class PlayerBlip(NetworkCar car) : Component
{
    /// <summary>Metres that show on a map.</summary>
    private const float Step = 1;

    /// <summary>All move in the same frame: each time the maps are painted anew.</summary>
    private const int TimesASecond = 5;

    private NavigationElement _mark = null!;
    private Vector3 _shownAt;
    private long _turn;

    protected override void OnStarted() =>
        _mark = Object.Add(new NavigationElement { Symbol = Symbol.Car, Clicked = () => Publish(Topics.Multiplayer.PLAYER_CAR_BLIP_CLICKED, car) });

    protected override void OnLateFrame()
    {
        var colour = (int)Time.RealNow % 2 == 0 ? PlayerColours.Of(car.Session.Find(car.Owner)?.Seat ?? 1) : Palette.Paper;
        long turn = (long)(Time.RealNow * TimesASecond);
        if (turn == _turn)
            return;

        _turn = turn;
        if (colour == _mark.Colour && Vector3.Distance(Transform.Position, _shownAt) < Step)
            return;

        (_mark.Colour, _shownAt) = (colour, Transform.Position);
        _mark.Refresh();
    }
}
