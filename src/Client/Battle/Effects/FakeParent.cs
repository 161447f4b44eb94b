using Engine;
using Tharn.Common.Logger;

namespace Client.Battle;

/// <summary>
/// Lets pooled effects follow a bone without being its children, so that they outlive the body. Scale is not followed.
/// </summary>
public static class FakeParentingEx
{
    public static void SetFakeParent(this SceneObject child, Transform parent) =>
        (parent.GetComponent<FakeParent>() ?? parent.AddComponent<FakeParent>()).AddChild(child.GetComponent<FakeChild>() ?? child.AddComponent<FakeChild>());

    public static void ClearFakeParent(this SceneObject child)
    {
        if (child.GetComponent<FakeChild>() is { Parent: { } parent } follower) parent.RemoveChild(follower);
    }
}

/// <summary>Follows a <see cref="FakeParent"/>.</summary>
public sealed class FakeChild : Component
{
    [NotAuthored]
    public FakeParent? Parent;
}

/// <summary>Takes its children along after animations have moved it. While it has none, it costs nothing.</summary>
public sealed class FakeParent : Component
{
    private readonly List<FakeChild> _children = [];

    public void AddChild(FakeChild child)
    {
        if (child.Parent is { } other)
        {
            Log.Warning($"{child.Name} has another parent: {other.Name}.");
            return;
        }

        Enabled = true;
        child.Parent = this;
        _children.Add(child);
        child.Transform.SetPositionAndRotation(Transform.Position, Transform.Rotation);
        child.SceneObject.Active = SceneObject.ActiveInHierarchy;
    }

    public void RemoveChild(FakeChild child)
    {
        if (!_children.Remove(child))
        {
            Log.Warning($"{Name} is not a parent of {child.Name}.");
            return;
        }

        child.Parent = null;
        Enabled = _children.Count > 0;
    }

    protected override void OnLateUpdate()
    {
        var (position, rotation) = (Transform.Position, Transform.Rotation);
        foreach (var child in _children)
        {
            if (child.IsAlive()) child.Transform.SetPositionAndRotation(position, rotation);
        }
    }

    protected override void OnEnabled() => SetChildrenActive(true);

    protected override void OnDisabled() => SetChildrenActive(false);

    /// <summary>A body that ends lets its effects go on.</summary>
    protected override void OnDestroyed()
    {
        foreach (var child in _children) child.Parent = null;
        _children.Clear();
    }

    private void SetChildrenActive(bool isActive)
    {
        if (_children.Count == 0) return;
        foreach (var child in _children)
        {
            if (child.IsAlive()) child.SceneObject.Active = isActive;
        }
    }
}
