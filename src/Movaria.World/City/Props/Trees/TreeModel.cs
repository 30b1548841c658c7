/*
 * Turns a kind of tree into its meshes, one for each level of detail. Build only chooses:
 * broad-leaved trees and pines differ in the numbers and names they give to LeafTree, while
 * spruce, palm and cactus have builders of their own. Nothing is kept here, so a caller that needs
 * a model twice should hold on to the result.
 */
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Props.Trees;

/// <summary>All kinds of trees, each in three to five levels of detail. The number of a kind is that of its model, "Tree0" and so on.</summary>
internal static class TreeModel
{
    /// <summary>
    /// Sorted by the value of the enum. That value is the number in the model's name, so reordering
    /// the enum renames models.
    /// </summary>
    public static readonly TreeKind[] Kinds = Enum.GetValues<TreeKind>();

    /// <summary>
    /// Bark, Girth, Cluster and Tips appear only where a kind departs from what LeafTree's
    /// description starts with. Names of bark and leaves are plain strings, which the compiler
    /// can't check. A kind without a line of its own becomes a cactus.
    /// </summary>
    public static MeshData[] Build(TreeKind kind) =>
        kind switch
        {
            TreeKind.Lime => LeafTree.Build(new(12.5f, 4.3f, new(4.3f, 4.2f, 4.3f), new(.95f, 1, .85f)) { Lean = 1.1f }, 5),
            TreeKind.Poplar => LeafTree.Build(new(14.5f, 3.2f, new(2.3f, 5.7f, 2.3f), new(.85f, .95f, .8f)), 18),
            TreeKind.Maple => LeafTree.Build(new(10.5f, 3.6f, new(3.9f, 3.5f, 3.9f), new(1, .95f, .62f)) { Lean = .8f }, 31),
            TreeKind.Cherry => LeafTree.Build(new(6.6f, 2.2f, new(3.5f, 2.1f, 3.5f), new(1, .96f, .97f), "Blossom"), 44),
            TreeKind.Birch => LeafTree.Build(
                new(13.5f, 3.8f, new(2.6f, 4.9f, 2.6f), new(1, 1, .66f))
                {
                    Bark = "TreeBarkPale",
                    Girth = .14f,
                    Cluster = 1.35f,
                },
                57
            ),
            TreeKind.RedMaple => LeafTree.Build(new(10.5f, 3.2f, new(3.9f, 3.7f, 3.9f), new(1), "LeavesRed") { Lean = .8f }, 70),
            TreeKind.GoldMaple => LeafTree.Build(new(11.5f, 3.4f, new(3.8f, 4f, 3.8f), new(1), "LeavesGold") { Lean = .8f }, 83),
            TreeKind.UmbrellaPine => LeafTree.Build(
                new(12.5f, 8.6f, new(4.7f, 1.5f, 4.7f), new(.5f, .66f, .5f))
                {
                    Bark = "TreeBarkRed",
                    Girth = .24f,
                    Cluster = 1.45f,
                },
                96
            ),
            TreeKind.Olive => LeafTree.Build(
                new(4.7f, 1.5f, new(2.2f, 1.6f, 2.2f), new(1), "LeavesSilver")
                {
                    Girth = .2f,
                    Cluster = 1.05f,
                    Tips = 36,
                },
                122
            ),
            TreeKind.Pine => LeafTree.Build(
                new(15.5f, 7.6f, new(2.7f, 4.2f, 2.7f), new(.46f, .62f, .56f))
                {
                    Bark = "TreeBarkRed",
                    Girth = .2f,
                    Cluster = 1.3f,
                    Tips = 44,
                },
                109
            ),
            TreeKind.Spruce => Spruce.Build(),
            TreeKind.Palm => Palm.Build(),
            _ => Cactus.Build(),
        };

    /// <summary>
    /// A bush is no TreeKind and has no number; VillageGardens places it by the name "Bush".
    /// </summary>
    public static MeshData[] Bush() => LeafTree.Bush(77);
}
