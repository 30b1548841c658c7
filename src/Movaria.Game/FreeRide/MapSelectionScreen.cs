/*
 * Gives free ride its map choice; MapScreen does the work.
 */
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

public sealed class MapSelectionScreen() : MapScreen(GameStateID.FreeRide, "FREE_RIDE");
