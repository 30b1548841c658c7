namespace Movaria.Game.States;

/// <summary>The names are part of preference keys and event texts, so they must stay as they are spelt.</summary>
public enum GameStateID
{
    Garage,
    Multiplayer,
    Missions,
    MisisonComplete,
    Learn,
    FreeRide,
    Highway,
    OffRoad,
    Race,
    DragRace,
    PhotoStudio,
    Tutorial,
}
