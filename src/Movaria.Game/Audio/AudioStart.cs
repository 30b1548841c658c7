using Movaria.Game.Core;
using Movaria.Game.Saving;

namespace Movaria.Game.Audio;

internal sealed class AudioStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.Audio, _ => AudioManager.Initialize()),
            new(StartPlace.Radio, _ => LocalizedAudioManager.InitGO()) { IsOptional = true },
            new(StartPlace.Radio, game => RadioManager.InitGO().SetData(RadioData.On(game.Get<InternetTime>().LocalNow))) { IsOptional = true },
        ];
}
