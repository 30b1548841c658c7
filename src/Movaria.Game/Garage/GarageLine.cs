/*
 * Gives the menu its garage line by handing MenuLine fixed values.
 */
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Garage;

internal sealed class GarageLine() : MenuLine(MenuPlace.Garage, MainMenuScreen.Action.Garage, "GARAGE", Symbol.GarageVariant);
