using Movaria.Game.Audio;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.OnFoot.Movement;

/// <summary>A step is a foot that comes down after it has risen; one that only brushes the ground is none.</summary>
public sealed class FootstepSound : Component
{
    private const float MinVerticalTravel = 0.1f,
        OnTheGround = 0.03f;

    private static readonly AudioElement Step = new(AudioCategoryID.InteractionSFX, "city/footstep");

    private readonly float[] _highest = new float[2];
    private WalkerFigure _figure = null!;
    private Voice _voice = null!;

    protected override void OnCreated() => (_figure, _voice) = (Object.GetRequired<WalkerFigure>(), Object.Add(new Voice()));

    protected override void OnLateFrame()
    {
        if (!_figure.Grounded || _figure.Posture is not { } posture)
            return;

        for (int foot = 0; foot < 2; foot++)
        {
            // The toes' joint lies a little over the sole.
            float height = posture.Joints[(int)Bone.LeftToes.On((Side)foot)].Y - 0.024f;
            _highest[foot] = MathF.Max(_highest[foot], height);
            if (height > OnTheGround || _highest[foot] - height < MinVerticalTravel)
                continue;
            _highest[foot] = height;
            AudioManager.InstanceOrNull?.Play(Step, _voice);
        }
    }
}
