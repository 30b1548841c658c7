using Movaria.Game.Core;

namespace Movaria.Game.Audio;

internal sealed class AudioStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.Audio, _ => AudioManager.Initialize()),
            new(StartPlace.Radio, _ => LocalizedAudioManager.InitGO()) { IsOptional = true },
            new(StartPlace.Radio, _ => RadioManager.InitGO()) { IsOptional = true },
        ];
}
