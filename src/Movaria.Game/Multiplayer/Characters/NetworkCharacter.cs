using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>What everybody in a session knows of a player's character on foot. It comes when he gets out for the first time.</summary>
internal sealed class NetworkCharacter : Replica
{
    /// <summary>In m/s.</summary>
    private const float Fastest = 8;

    public NetworkCharacter() => On<JumpCall>((_, _) => Jumped?.Invoke(), From.Owner);

    /// <summary>On every machine, his own as well.</summary>
    public event Action? Jumped;

    /// <summary>Over the ground, for the legs.</summary>
    public float Speed { get; set; }

    public bool IsGrounded { get; set; } = true;

    public void Jump() => Send(To.All, new JumpCall());

    protected override void WriteLive(WireWriter writer)
    {
        writer.Byte((byte)(Math.Clamp(Speed / Fastest, 0, 1) * 255));
        writer.Bool(IsGrounded);
    }

    protected override void ReadLive(ref WireReader reader) => (Speed, IsGrounded) = (reader.Byte() / 255f * Fastest, reader.Bool());

    private readonly record struct JumpCall : IPlainCall<JumpCall>
    {
        public static ushort Number => 1;
    }
}
