namespace Movaria.Game.Garage.Showroom;

/// <summary>Switches the mesh on its object off and on, for ever.</summary>
public sealed class BlinkingYellowLight : Component
{
    protected override void OnStarted() => StartRoutine(Blink(Object.GetRequired<MeshView>()));

    private static IEnumerator<Wait> Blink(MeshView mesh)
    {
        while (true)
        {
            mesh.Enabled = !mesh.Enabled;
            yield return Wait.Seconds(0.5f);
        }
    }
}
