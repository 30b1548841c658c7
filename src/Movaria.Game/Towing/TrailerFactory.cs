using Movaria.Cars.Drawing;
using Movaria.Cars.Trailers;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Towing;

/// <summary>Makes trailers from their descriptions, and knows all that stand or roll on the map.</summary>
public sealed class TrailerFactory(Assets assets, Dispatcher dispatcher, Cache cache, World world)
{
    internal const string Folder = "cars/trailers";

    /// <summary>The names of all trailers.</summary>
    public IEnumerable<string> Names => assets.AddressesIn(Folder).Select(address => address[(Folder.Length + 1)..]);

    /// <summary>Those that are in the world now.</summary>
    public List<TrailerController> Trailers { get; } = [];

    public TrailerDesign DesignOf(string name) => assets.Get<TrailerDesign>($"{Folder}/{name}");

    /// <summary>Sets a trailer down on the ground at a place; its coupling points ahead.</summary>
    /// <param name="parent">It goes with this object, or else with the scene.</param>
    /// <param name="towedCar">The car on a car carrier; without one, or if this map doesn't have it, chance takes one of the street's.</param>
    public async Task<TrailerController> Bring(string name, Pose place, SceneObject? parent = null, string? towedCar = null)
    {
        var design = DesignOf(name);
        var pieces = await dispatcher.InBackground(() => Build(design));
        var paint = design.Colours[Chance.Of("trailer").Next(design.Colours.Length)];
        var made = parent is null ? world.Create(name, Furnish) : parent.AddChild(name, Furnish);
        return made.GetRequired<TrailerController>();

        void Furnish(SceneObject trailer)
        {
            // Not the tag of a vehicle: all zones would take it for the player's car.
            (trailer.Tag, trailer.Layer, trailer.Transform.Pose) = (Tag.Trailer, Layers.Vehicle, place);
            trailer.Add(new TrailerController(design));
            trailer.Add(new TrailerLooks(pieces, paint));
            trailer.Add(new TowTrailerLights());
            float back = design.Spec.BodyOffset - design.Spec.Size.Z / 2;
            var camera = trailer.AddChild(
                "ReverseCamera",
                at: Pose.At(new Vector3(0, design.Spec.FloorHeight + 0.5f, back - 0.05f), new Vector3(25, 180, 0))
            );
            trailer.Add(new TrailerReverseCameraHolder { ReverseCamera = camera.Transform });
            if (design.Deck is { } deck)
                trailer.AddChild("CarHolder", at: Pose.At(deck)).Add(new CarriedCar { TowedCar = towedCar });
        }
    }

    private PackedPiece[] Build(TrailerDesign design)
    {
        var pieces = PackedPiece.AllOf(TrailerBuilder.Build(design));
        KeptForms.Complete(pieces.Select(piece => piece.Mesh), (key, make) => cache.Get("trailer", key, make));
        return pieces;
    }
}
