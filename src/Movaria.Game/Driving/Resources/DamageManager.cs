namespace Movaria.Game.Driving.Resources;

/// <summary>The car's health. Collisions take from it; at 0 the engine is broken.</summary>
public sealed class DamageManager : ResourceManager<DamageManager>
{
    /// <summary>For each metre per second of the impact.</summary>
    public const float VELOCITY_DAMAGE_SCALER = 0.005f;
    public const float MAX_DAMAGE_CLAMP = 0.075f;

    public static readonly Topic<float> OnDamageChanged = new("damage changed");

    public VehicleCollision LastCollision { get; private set; }

    public void TakeDamage(VehicleCollision collision)
    {
        LastCollision = collision;
        TakeResource(MathF.Min(collision.RelativeVelocity.Length() * VELOCITY_DAMAGE_SCALER, MAX_DAMAGE_CLAMP), positive: false);
    }

    protected override void OnStarted() => StartRoutine(ListenOnceSettled());

    protected override void OnDestroyed()
    {
        Get<VehicleController>()?.Collided -= TakeDamage;
        // What was hit belongs to the map, which nobody who still refers to this car shall keep in memory.
        LastCollision = default;
    }

    protected override void OnValueChanged(float newValue)
    {
        Publish(OnDamageChanged, newValue);
        Object.GetRequired<EngineForceStopper>().SetState(EngineForceStopper.Reason.EngineBroken, newValue <= 0);
        if (newValue <= 0)
            Publish(Topics.PointsOfInterest.REPAIR_SHOP_REACHED);
    }

    /// <summary>Being set down at the start is no crash.</summary>
    private IEnumerator<Wait> ListenOnceSettled()
    {
        yield return Wait.Seconds(1);
        Object.GetRequired<VehicleController>().Collided += TakeDamage;
    }
}
