/*
 * Ties GetInOrOut to a FreeRideEnterExit that exists and is possible.
 */
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.OnFoot;

internal sealed class OnFootAnswer() : KeyAnswer(game => game.World.Find<FreeRideEnterExit>() is { IsPossible: true }, DrivingAction.GetInOrOut);
