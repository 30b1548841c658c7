using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Playing;

/// <summary>One thing a layer can do: a clip, or several that blend by a parameter, such as idle, walk and run by speed.</summary>
public sealed record State(string Name, params Clip[] Clips)
{
    /// <summary>Float parameter that picks between the clips.</summary>
    public string? BlendBy { get; init; }

    /// <summary>Value of the parameter at which each clip plays alone.</summary>
    public float[] Points { get; init; } = [];
    public float Speed { get; init; } = 1;
}

/// <summary>A way from one state to another; a null origin means from anywhere.</summary>
public sealed record Transition(string? From, string To)
{
    public float Fade { get; init; } = .25f;

    /// <summary>Fires when this trigger was set; the trigger is used up.</summary>
    public string? Trigger { get; init; }

    /// <summary>Needs a bool parameter to have a value.</summary>
    public (string Name, bool Value)? When { get; init; }

    /// <summary>Waits until this share of the clip has played.</summary>
    public float? After { get; init; }
}

/// <summary>States over a part of the body. Later layers cover earlier ones.</summary>
public sealed record Layer(string Name, State[] States, Transition[] Transitions)
{
    public BodyMask Mask { get; init; } = BodyMask.All;
    public float Weight { get; init; } = 1;
}

/// <summary>How much of a layer each bone takes.</summary>
public sealed class BodyMask
{
    public static readonly BodyMask All = new(_ => 1);
    public static readonly BodyMask UpperBody = new(b =>
        b switch
        {
            Bone.Hips => 0,
            Bone.Spine => .5f,
            _ => IsLeg(b) ? 0 : 1,
        }
    );
    public static readonly BodyMask Arms = new(b => b is > Bone.Head and < Bone.Jaw && !IsLeg(b) || b >= Bone.LeftThumb1 ? 1 : 0);
    public static readonly BodyMask Face = new(b => b is >= Bone.Jaw and < Bone.LeftThumb1 ? 1 : 0);
    public static readonly BodyMask Head = new(b => b is Bone.Head or Bone.Neck or >= Bone.Jaw and < Bone.LeftThumb1 ? 1 : 0);

    internal float[] Weights { get; } = new float[Bones.Count];

    public BodyMask(Func<Bone, float> weight)
    {
        for (var i = 0; i < Bones.Count; i++)
            Weights[i] = weight((Bone)i);
    }

    private static bool IsLeg(Bone bone) => bone is >= Bone.LeftThigh and <= Bone.LeftToes or >= Bone.RightThigh and <= Bone.RightToes;
}

/// <summary>Layers and their parameters: one description shared by everybody who moves alike.</summary>
public sealed class AnimationGraph(params Layer[] layers)
{
    private readonly Dictionary<string, int> _parameters = [];

    public Layer[] Layers => layers;

    /// <summary>Parameters are numbered once, so that setting one is an array access.</summary>
    public int ParameterOf(string name)
    {
        lock (_parameters)
        {
            if (!_parameters.TryGetValue(name, out var index))
                _parameters[name] = index = _parameters.Count;
            return index;
        }
    }
}
