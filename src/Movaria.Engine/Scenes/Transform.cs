namespace Movaria.Engine.Scenes;

/// <summary>
/// Where an object is: relative to its parent ("Local…") and in the world. World values are worked out when
/// they are read, so moving an object with many children costs nothing until somebody looks.
/// </summary>
public sealed class Transform
{
    private readonly SceneObject _object;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Vector3 _position;
    private Quaternion _rotation;
    private Vector3 _scale;

    // When set here, it is set on all descendants too.
    private bool _stale = true;
    private uint _version;

    internal Transform(SceneObject owner) => _object = owner;

    public SceneObject Object => _object;

    /// <summary>Grows with every change of the world pose: lets a renderer skip what stands still.</summary>
    public uint Version
    {
        get
        {
            Refresh(); // A change is only noticed on what is fresh.
            return _version;
        }
    }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            MarkStale();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            MarkStale();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkStale();
        }
    }

    /// <summary>Degrees: X pitch (nose down), Y yaw (to the right), Z roll.</summary>
    public Vector3 LocalAngles
    {
        get => Degrees.FromRotation(_localRotation);
        set => LocalRotation = Degrees.ToRotation(value);
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return _position;
        }
        set => LocalPosition = Parent is { } parent ? parent.ToLocal(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return _rotation;
        }
        set => LocalRotation = Parent is { } parent ? Quaternion.Conjugate(parent.Rotation) * value : value;
    }

    /// <summary>World degrees: X pitch (nose down), Y yaw (to the right), Z roll.</summary>
    public Vector3 Angles
    {
        get => Degrees.FromRotation(Rotation);
        set => Rotation = Degrees.ToRotation(value);
    }

    public Pose LocalPose
    {
        get => new(_localPosition, _localRotation);
        set
        {
            _localPosition = value.Position;
            _localRotation = value.Rotation;
            MarkStale();
        }
    }

    public Pose Pose
    {
        get
        {
            Refresh();
            return new Pose(_position, _rotation);
        }
        set
        {
            Position = value.Position;
            Rotation = value.Rotation;
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Matrix4x4 Matrix
    {
        get
        {
            Refresh();
            var matrix = Matrix4x4.CreateScale(_scale) * Matrix4x4.CreateFromQuaternion(_rotation);
            matrix.Translation = _position;
            return matrix;
        }
    }

    private Transform? Parent => _object.Parent?.Transform;

    public Vector3 ToWorld(Vector3 localPoint)
    {
        Refresh();
        return _position + Vector3.Transform(localPoint * _scale, _rotation);
    }

    public Vector3 ToLocal(Vector3 worldPoint)
    {
        Refresh();
        var turnedBack = Vector3.Transform(worldPoint - _position, Quaternion.Conjugate(_rotation));
        return new Vector3(Divide(turnedBack.X, _scale.X), Divide(turnedBack.Y, _scale.Y), Divide(turnedBack.Z, _scale.Z));

        // An object scaled to nothing has no inside; zero keeps its children finite.
        static float Divide(float value, float by) => by == 0 ? 0 : value / by;
    }

    /// <summary>Turns the forward axis towards a world point, staying upright.</summary>
    public void LookAt(Vector3 worldPoint)
    {
        var direction = worldPoint - Position;
        if (direction.LengthSquared() < 1e-8f)
            return;

        float flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        Rotation = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), -MathF.Atan2(direction.Y, flat), 0);
    }

    internal void MarkStale()
    {
        if (_stale)
            return;

        _stale = true;
        _version++;
        foreach (var child in _object.ChildSpan)
            child.Transform.MarkStale();
    }

    private void Refresh()
    {
        if (!_stale)
            return;

        if (Parent is { } parent)
        {
            _position = parent.ToWorld(_localPosition);
            _rotation = Quaternion.Normalize(parent._rotation * _localRotation);
            _scale = parent._scale * _localScale;
        }
        else
        {
            _position = _localPosition;
            _rotation = _localRotation;
            _scale = _localScale;
        }

        _stale = false;
    }
}
