using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Hud.Services;

/// <summary>Sells a wash, and holds the car under the spray while it lasts.</summary>
public sealed class CarWashPanel : ServicePanel
{
    public const int CARWASH_COST = 1000;

    private const float WashSeconds = 6;

    public bool IsWashing { get; private set; }

    public void OnCarWashReached()
    {
        if (!IsWashing)
            Open();
    }

    protected override Element Build()
    {
        float clean = 1 - (DirtManager.InstanceOrNull?.GetDirtLevel() ?? 0);
        var wash = new ServiceOffer("Wash", Symbol.CarWash, CARWASH_COST, clean, "city/car-wash", "wash", () => StartRoutine(Wash()));
        return Frame("SERVICE_WASH_TITLE", wash, wash);
    }

    private IEnumerator<Wait> Wash()
    {
        var hud = Object.GetRequired<UIInGameBase>();
        var spray = new WashSpray();
        var lens = Object.Add(new Screen { Content = spray, Depth = ScreenDepth.Lens });
        hud.SetForcefulBraking(IsWashing = true);
        try
        {
            for (float washed = 0; washed < WashSeconds; washed += Time.Delta)
            {
                spray.Show(washed, strength: 1 - MathF.Abs(2 * washed / WashSeconds - 1));
                yield return Wait.NextFrame();
            }

            DirtManager.WashLocalCar();
        }
        finally
        {
            lens.Destroy();
            hud.SetForcefulBraking(IsWashing = false);
        }
    }
}
