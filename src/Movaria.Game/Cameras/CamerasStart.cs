/*
 * Clears the shared CameraData at the Cameras step of a start.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Cameras;

internal sealed class CamerasStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Cameras, game => game.Get<CameraData>().ResetState())];
}
