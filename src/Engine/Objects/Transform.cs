using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Where an object is: position, rotation and scale, relative to its parent or in the world. Left-handed, y up, z forward;
/// Euler angles are degrees (pitch x, yaw y, roll z).
/// </summary>
public class Transform : Component
{
    private readonly List<Transform> _children = [];
    private Transform? _parent;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private Matrix4x4 _worldToLocal = Matrix4x4.Identity;
    private bool _worldStale = true;
    private bool _inverseStale = true;

    public Transform? Parent
    {
        get => _parent;
        set => SetParent(value, true);
    }

    public ReadOnlySpan<Transform> Children => CollectionsMarshal.AsSpan(_children);

    public int ChildCount => _children.Count;

    public Vector3 LocalPosition
    {
        get
        {
            RefreshPlacement();
            return _localPosition;
        }

        set
        {
            if (value == LocalPosition) return;
            _localPosition = value;
            PositionSet(value);
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (value == _localRotation) return;
            _localRotation = Quaternion.Normalize(value);
            Moved();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (value == _localScale) return;
            _localScale = value;
            Moved();
        }
    }

    public Vector3 LocalEulerAngles
    {
        get => Rotations.ToEuler(_localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = _parent is null ? value : Vector3.Transform(value, _parent.WorldToLocal);
    }

    public Quaternion Rotation
    {
        get => _parent is null ? _localRotation : Quaternion.Normalize(_parent.Rotation * _localRotation);
        set => LocalRotation = _parent is null ? value : Quaternion.Inverse(_parent.Rotation) * value;
    }

    public Vector3 EulerAngles
    {
        get => Rotations.ToEuler(Rotation);
        set => Rotation = Rotations.FromEuler(value);
    }

    /// <summary>The scale in the world along the object's own axes; exact unless turned parents are scaled unevenly.</summary>
    public Vector3 WorldScale => ScaleOf(LocalToWorld, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    /// <summary>For row vectors, as System.Numerics multiplies them.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_worldStale)
            {
                RefreshPlacement();
                _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
                _localToWorld.Translation = _localPosition;
                if (_parent is not null) _localToWorld *= _parent.LocalToWorld;
                _worldStale = false;
                _inverseStale = true;
            }

            return ref _localToWorld;
        }
    }

    public ref readonly Matrix4x4 WorldToLocal
    {
        get
        {
            ref readonly var world = ref LocalToWorld;
            if (_inverseStale)
            {
                // An object scaled to nothing has no inverse; its own position is the best answer.
                if (!Matrix4x4.Invert(world, out _worldToLocal)) _worldToLocal = Matrix4x4.CreateTranslation(-world.Translation);
                _inverseStale = false;
            }

            return ref _worldToLocal;
        }
    }

    /// <summary>The place among the parent's children, or among the scene's roots.</summary>
    public int SiblingIndex
    {
        get => _parent?._children.IndexOf(this) ?? SceneObject.Scene?.IndexOfRoot(SceneObject) ?? 0;
        set
        {
            if (_parent is null)
            {
                SceneObject.Scene?.MoveRoot(SceneObject, value);
                return;
            }

            var siblings = _parent._children;
            var old = siblings.IndexOf(this);
            value = Math.Clamp(value, 0, siblings.Count - 1);
            if (old == value) return;
            siblings.RemoveAt(old);
            siblings.Insert(value, this);
            _parent.ChildrenChanged();
        }
    }

    public Transform GetChild(int index) => _children[index];

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Moves the object below another one, or to the scene's roots; in the world it can stay where it is.</summary>
    public void SetParent(Transform? parent, bool keepWorldPlacement)
    {
        if (parent == _parent) return;
        if (parent is not null && (parent == this || parent.IsBelow(this)))
            throw new InvalidOperationException($"\"{Name}\" can't be a child of \"{parent.Name}\", which is itself or below it.");
        var world = keepWorldPlacement ? LocalToWorld : default;
        var rotation = keepWorldPlacement ? Rotation : default;
        var sceneObject = SceneObject;
        var scene = sceneObject.Scene;
        if (_parent is null) scene?.RemoveRoot(sceneObject);
        else LeaveParent();

        _parent = parent;
        if (parent is not null)
        {
            parent._children.Add(this);
            parent.ChildrenChanged();
        }
        else
        {
            scene?.AddRoot(sceneObject);
        }

        ParentChanged();
        if (keepWorldPlacement)
        {
            var local = parent is null ? world : world * parent.WorldToLocal;
            LocalRotation = parent is null ? rotation : Quaternion.Inverse(parent.Rotation) * rotation;
            LocalScale = ScaleOf(local, _localRotation);
            LocalPosition = local.Translation;
        }

        Moved();
        if (parent is not null && parent.SceneObject.Scene != scene) sceneObject.SetScene(parent.SceneObject.Scene);
        sceneObject.RefreshActivity();
    }

    public bool IsBelow(Transform other)
    {
        for (var at = _parent; at is not null; at = at._parent)
        {
            if (at == other) return true;
        }

        return false;
    }

    /// <summary>The first of that name among this one and all below it, as far as they are switched on.</summary>
    public Transform? FindActive(string name)
    {
        if (!SceneObject.Active) return null;
        if (Name == name) return this;
        foreach (var child in _children)
        {
            if (child.FindActive(name) is { } found) return found;
        }

        return null;
    }

    /// <summary>A child by name, or by a path of names with slashes; inactive ones too.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[part];
            Transform? next = null;
            foreach (var child in at._children)
            {
                if (!name.SequenceEqual(child.Name)) continue;
                next = child;
                break;
            }

            if (next is null) return null;
            at = next;
        }

        return at;
    }

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void LookAt(Vector3 target) => LookAt(target, Vector3.UnitY);

    public void LookAt(Vector3 target, Vector3 up) => Rotation = Rotations.Look(target - Position, up);

    /// <summary>Turns the object around an axis through a point in the world, by degrees.</summary>
    public void RotateAround(Vector3 point, Vector3 axis, float degrees)
    {
        var turn = Rotations.About(axis, degrees);
        Position = point + Vector3.Transform(Position - point, turn);
        Rotation = turn * Rotation;
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    internal void LeaveParent()
    {
        if (_parent is null) return;
        var parent = _parent;
        parent._children.Remove(this);
        _parent = null;
        parent.ChildrenChanged();
    }

    /// <summary>Steps into the place of the transform that the object had before.</summary>
    internal void TakeOver(Transform old)
    {
        _localPosition = old._localPosition;
        _localRotation = old._localRotation;
        _localScale = old._localScale;
        _parent = old._parent;
        if (_parent is not null) _parent._children[_parent._children.IndexOf(old)] = this;
        foreach (var child in old._children) child._parent = this;
        _children.AddRange(old._children);
        old._children.Clear();
        old._parent = null;
        PlaceTaken(_localPosition);
        ParentChanged();
        Moved();
    }

    internal virtual void CopyPlacement(Transform original)
    {
        _localPosition = original.LocalPosition;
        _localRotation = original._localRotation;
        _localScale = original._localScale;
        Moved();
    }

    /// <summary>For rectangles, whose position follows from the parent's size.</summary>
    private protected virtual void RefreshPlacement()
    {
    }

    private protected virtual void PositionSet(Vector3 position)
    {
    }

    /// <summary>This transform replaced another one that had this local position.</summary>
    private protected virtual void PlaceTaken(Vector3 position)
    {
    }

    private protected virtual void ParentChanged()
    {
    }

    private protected virtual void ChildrenChanged()
    {
    }

    private protected void PlaceAt(Vector3 localPosition) => _localPosition = localPosition;

    private protected Vector3 StoredPosition => _localPosition;

    private protected void Moved()
    {
        // What is stale has only stale children.
        if (_worldStale) return;
        _worldStale = true;
        foreach (var child in _children) child.Moved();
    }

    private static Vector3 ScaleOf(in Matrix4x4 matrix, Quaternion rotation)
    {
        var straight = matrix * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));
        return new Vector3(straight.M11, straight.M22, straight.M33);
    }
}
