/*
 * Fills the control area with one of four pages, rebuilt from nothing each time it is shown.
 * ShowPage picks the method that adds the rows; these take their starting values from the
 * components they control and pass those components' methods as setters. The stick fields tie the
 * camera page to the frame update in the other half of the class, and three colours are remembered
 * here between visits to a page.
 */
using Movaria.Game.Driving;
using Movaria.Game.Texts;
using Movaria.Rendering.Materials;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Controls;

// The four pages of controls. Each control has the name of what it works.
public sealed partial class PhotoStudioUI
{
    /// <summary>
    /// The two ends of the fog slider, as distances in metres: the thickest fog ends after 8 m.
    /// </summary>
    private const float ThickestFog = 8,
        ThinnestFog = Sets.PhotoStudioEnvironmentControls.ClearAir;

    /// <summary>
    /// The pickers' colours as chosen, before they are converted for the set or the film. The pages
    /// start their pickers from these, so without them a page would forget the choice when it is
    /// built again.
    /// </summary>
    private SKColor _lightingColor = SKColors.White,
        _fogColor = new(0xFFC9CED6),
        _vignetteColor = SKColors.Black;

    /// <summary>
    /// Answers a turn of the page by the user. Build calls ShowPage directly instead, as it has no
    /// focus to restore yet.
    /// </summary>
    private void ChangePage(int page)
    {
        ShowPage(page);
        // The focus went with the old controls, unless it is outside; without one the page keys would turn no further.
        if (Root.Focus.Current is null)
            Root.Focus.Give(Root.Focus.FirstIn(_controls));
    }

    private void ShowPage(int page)
    {
        // Remembered so that a rebuilt panel opens on the same page.
        _openPage = page;
        (_lookStick, _orbitStick) = (null, null);
        var list = new ControlList(Strings);
        (
            (Action<ControlList>)(
                page switch
                {
                    0 => AddCar,
                    1 => AddSet,
                    2 => AddLens,
                    _ => AddCamera,
                }
            )
        )(list);
        // The new rows are complete before the old ones go. Clearing detaches the old controls,
        // which also ends a hold on one of the camera buttons.
        _controls.Clear();
        _controls.Add(list.Rows);
        _controls.ScrollTo(0, animated: false);
    }

    private void AddCar(ControlList list)
    {
        // Steering and Lit outlive the page, so the controls come back as they were left.
        var car = CarControls;
        list.Amount("carWhealSlider", -1, 1, car.Steering, car.RotateWheels, value => $"{MathF.Round(value * 100)} %")
            .Switch("carLights", IsLit(LampGroups.Day), car.ToggleDayLights)
            .Switch("lowBeamLights", IsLit(LampGroups.LowBeam), car.ToggleLowBeamLights)
            .Switch("highBeamLights", IsLit(LampGroups.HighBeam), car.ToggleHighBeamLights)
            .Switch("tailLights", IsLit(LampGroups.Tail), car.ToggleTailLights)
            .Switch("brakeLights", IsLit(LampGroups.Brake), car.ToggleBrakeLights)
            .Switch("reverseLights", IsLit(LampGroups.Reverse), car.ToggleReverseLights)
            .Switch("leftBlinkerLights", IsLit(LampGroups.LeftBlinker), car.ToggleLeftBlinkerLights)
            .Switch("rightBlinkerLights", IsLit(LampGroups.RightBlinker), car.ToggleRightBlinkerLights);

        bool IsLit(LampGroups group) => car.Lit.HasFlag(group);
    }

    private void AddSet(ControlList list)
    {
        var set = EnvironmentControls;
        // The fog slider is logarithmic, and its starting share, log(d / 8) / log(ThinnestFog /
        // 8), is the inverse of FogAt. Share 0 gives 8 m, 0.5 the geometric mean of both ends, and
        // 1 exactly ThinnestFog, shown as a dash instead of metres. Change one formula and the
        // other must follow, or the slider jumps when the page is reopened. The light's intensity
        // has its own writer, so that 1 on its range of 0 to 2 reads 100 %.
        list.Switch("mirror", set.HasMirror, set.ToggleMirror)
            .Switch("volumetricFog", set.HasVolumetricFog, set.ToggleVolumetricFog)
            .Amount("lightingIntensity", 0, 2, set.Intensity, set.LightingIntensity, value => $"{MathF.Round(value * 100)} %")
            .Colour("lightingColor", _lightingColor, color => set.LightingColor(Linear(_lightingColor = color)))
            .Amount(
                "backGroundFogEndDistance",
                0,
                1,
                MathF.Log(set.FogEndDistance / ThickestFog) / MathF.Log(ThinnestFog / ThickestFog),
                share => set.BackGroundFogEndDistance(FogAt(share)),
                share => share < 1 ? $"{FogAt(share):0} m" : "–"
            )
            .Colour("backGroundFogColor", _fogColor, color => set.BackGroundFogColor(Linear(_fogColor = color)));
    }

    private void AddLens(ControlList list)
    {
        // The look must have depth of field and a vignette, as their values are read without a
        // check. The sliders without a writer show their place in the range: a contrast of 0
        // between -0.6 and 0.8 reads 43 %.
        var (film, look) = (PostProcessingControls, PostProcessingControls.Look);
        list.Amount("depthOfFieldFocusDistance", 1, 25, look.DepthOfField!.FocusDistance, film.DepthOfFieldFocusDistance, value =>
                $"{NumberFormatter.Format(value, "0.0")} m"
            )
            .Amount("depthOfFieldFocalLength", 24, 200, look.DepthOfField.FocalLength, film.DepthOfFieldFocalLength, value => $"{value:0} mm")
            .Amount("depthOfFieldAperture", 1.2f, 16, look.DepthOfField.Aperture, film.DepthOfFieldAperture, value =>
                $"f/{NumberFormatter.Format(value, "0.0")}"
            )
            .Amount("bloomIntensity", 0, 4, look.BloomStrength, film.BloomIntensity)
            .Amount("saturation", 0, 2, look.Saturation, film.Saturation)
            .Amount("contrast", -0.6f, 0.8f, look.Contrast, film.Contrast)
            .Amount("noise", 0, 1, look.Grain, film.Noise)
            .Amount("vignetteIntensity", 0, 1, look.Vignette!.Intensity, film.VignetteIntensity)
            .Amount("vignetteSmoothness", 0.05f, 1, look.Vignette.Smoothness, film.VignetteSmoothness)
            .Colour("vignetteColor", _vignetteColor, color =>
            {
                _vignetteColor = color;
                // It is mixed into the finished picture, so it isn't linear.
                film.VignetteColor(new Vector3(color.Red, color.Green, color.Blue) / 255);
            });
    }

    private void AddCamera(ControlList list)
    {
        // OnFrame reads the sticks through these fields. ShowPage sets them to null before it
        // builds any page, so they are filled just while this page is open.
        var camera = CameraController;
        (_orbitStick, _lookStick) = (new AimStick().Named("joyStickRight"), new AimStick().Named("joystickLeft"));
        // The first argument of SetAltitude and SetRoll starts or stops the movement, the second
        // gives its direction: true is up or right. The stop always passes false for the
        // direction.
        list.Beside("joyStickRight", _orbitStick)
            .Beside("joystickLeft", _lookStick)
            .Beside(
                "altitude",
                Held("buttonDownAltitude", Symbol.ChevronDown, () => camera.SetAltitude(true, false), () => camera.SetAltitude(false, false)),
                Held("buttonUpAltitude", Symbol.ChevronUp, () => camera.SetAltitude(true, true), () => camera.SetAltitude(false, false))
            )
            .Beside(
                "roll",
                Held("buttonLeftRollValue", Symbol.RotateLeft, () => camera.SetRoll(true, false), () => camera.SetRoll(false, false)),
                Held("buttonRightRollValue", Symbol.RotateRight, () => camera.SetRoll(true, true), () => camera.SetRoll(false, false))
            );
    }

    /// <summary>
    /// Pairs a start with a stop: HoldButton raises PointerUp once for each PointerDown, also when
    /// the pointer is cancelled or the button is removed.
    /// </summary>
    private static HoldButton Held(string name, Symbol symbol, Action press, Action release)
    {
        var button = new HoldButton(symbol).Named(name).Wide(96);
        button.PointerDown += press;
        button.PointerUp += release;
        return button;
    }

    /// <summary>
    /// The mask drops the alpha byte, as Hex is given red, green and blue: 0xFFC9CED6 becomes
    /// 0xC9CED6.
    /// </summary>
    private static Vector3 Linear(SKColor color) => Colour.Hex((int)((uint)color & 0xFFFFFF));

    /// <summary>Metres. Half of the slider is for the fog that is seen indoors.</summary>
    private static float FogAt(float share) => share < 1 ? ThickestFog * MathF.Pow(ThinnestFog / ThickestFog, share) : ThinnestFog;
}
