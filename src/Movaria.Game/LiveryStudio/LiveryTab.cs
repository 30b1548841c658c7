/*
 * Runs one editing session on the car's livery. Show puts the car into editing, enters the studio
 * camera, hides the garage characters and builds the creator and the view around them; Follow and
 * HandleBack then hand each call on to that view. Leave takes this down again and clears the
 * fields, so the nullable fields also tell whether a session is open.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;
using Movaria.Game.Progress;

namespace Movaria.Game.LiveryStudio;

/// <summary>The livery studio, a tab of the customize screen. Leaving it pays for what is still open, and saves.</summary>
internal sealed class LiveryTab : CustomizeTab
{
    private LiveryTarget? _car;
    private LiveryCreator? _creator;
    private LiveryUIBridge? _view;
    private StudioCamera? _camera;
    private GarageCharacterHolder? _people;
    private bool _hasChanged;

    public override TabPlace Place => TabPlace.Livery;

    public override string Name => "LiveryTab";

    public override string TextKey => "CUSTOMIZE_LIVERY";

    public override CarFraming Framing => new(new(0.5f, 0.47f), new(0.42f, 0.5f)) { HighestPitch = 64 };

    /// <summary>
    /// The base keys apply both without a view and while the view returns null, which it does
    /// unless Enter and Escape belong to the selection.
    /// </summary>
    public override (KeyHint Enter, KeyHint Escape) Keys => _view?.Keys ?? base.Keys;

    public override Element? Show(TuningStateContext context)
    {
        var game = GameHost.Current;
        _car = context.Vehicle.Object.GetRequired<LiveryTarget>();
        var layers = game.Get<LayerManager>();
        _car.BeginEditing(layers);
        _camera = new StudioCamera(game.Get<CameraData>(), game.Get<Devices>(), context.Messenger);
        _camera.Enter(_car.Looks.Design);
        _people = game.World.Find<GarageCharacterHolder>();
        _people.Alive?.IsAway = true;
        // The creator is attached to the car's object, so Leave has to destroy it as well as drop
        // the reference.
        _creator = _car.Object.Add(new LiveryCreator(layers, new CarSurface(_car.Looks, game.Get<PictureModule>(), game.Get<Dispatcher>())));
        _view = new LiveryUIBridge(_creator, _car, _camera, game.Get<DecalCatalogue>(), game.Get<LiveryFontRegistry>(), game.Get<TutorialsManager>());
        _hasChanged = false;
        layers.OnKept += _car.Save;
        layers.OnKept += () => _hasChanged = true;
        if (game.Get<GameOptions>().GreetsPlayer)
            _view.Greet();
        AnalyticsEventsHandler.LogLiveryOpenedEvent();
        return _view;
    }

    public override void Follow() => _view?.Follow(GameHost.Current.Get<Clock>().RealDelta);

    public override bool HandleBack() => _view?.HandleBack() == true;

    public override void Leave()
    {
        // Show sets the camera and the last line here clears it, so a second call in a row does
        // nothing.
        if (_camera is null)
            return;

        _camera.Leave();
        _people.Alive?.IsAway = false;
        if (_creator.Alive is { } creator)
        {
            // What is still open is confirmed while the car is in editing and the creator exists.
            // The flag is read afterwards, so layers kept during this call count as a change.
            creator.ConfirmWithEconomy();
            _car!.EndEditing();
            if (_hasChanged)
                AnalyticsEventsHandler.LogLiveryCustomizedEvent(creator.Layers.GetLayerCount(), bodyPaintChanged: false);
            creator.Destroy();
        }

        (_car, _creator, _view, _camera) = (null, null, null, null);
    }
}
