/*
 * Four grades in rising order, from Low at 0 to Ultra.
 */
namespace Movaria.Game.Startup;

public enum DeviceRange
{
    Low,
    Medium,
    High,
    Ultra,
}
