/*
 * Binds the Emotes action to a panel of gesture wheels, with a KeyAnswer whose condition is a
 * GesturesKey in the world.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>Opens the wheels.</summary>
internal sealed class GesturesKey() : PanelKey(DrivingAction.Emotes, Symbol.EmoticonHappy, new GestureWheels());

internal sealed class GesturesAnswer() : KeyAnswer(game => game.World.Find<GesturesKey>() is not null, DrivingAction.Emotes);
