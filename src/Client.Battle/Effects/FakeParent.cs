using System.Runtime.InteropServices;
using Engine;

namespace Client.Battle;

/// <summary>
/// Lets the pooled effects below it follow bones without being their children, so that they outlive the body and leave nothing on it. Scale
/// is not followed.
/// </summary>
public sealed class FakeParent : Component
{
    private readonly List<FakeChild> _children = new(512);

    public void AddChild(SceneObject child, Transform bone)
    {
        RemoveChild(child);
        _children.Add(new FakeChild(child, bone, bone.SceneObject.ActiveInHierarchy));
        child.Transform.SetPositionAndRotation(bone.Position, bone.Rotation);
        child.Active = bone.SceneObject.ActiveInHierarchy;
    }

    /// <summary>Does nothing for one that follows no bone.</summary>
    public void RemoveChild(SceneObject child)
    {
        for (var index = _children.Count - 1; index >= 0; index--)
        {
            if (_children[index].Effect == child) _children.RemoveAt(index);
        }
    }

    protected override void OnLateUpdate()
    {
        foreach (ref var child in CollectionsMarshal.AsSpan(_children))
        {
            var (effect, bone, wasShown) = child;
            child.IsShown = bone.SceneObject.ActiveInHierarchy;
            if (!bone.IsDestroyed) effect.Transform.SetPositionAndRotation(bone.Position, bone.Rotation);
            // Only on a change: in between, its owner may hide or show it.
            if (child.IsShown != wasShown) effect.Active = child.IsShown;
        }
    }

    private record struct FakeChild(SceneObject Effect, Transform Bone, bool IsShown);
}

/// <summary>For objects below a <see cref="FakeParent"/>.</summary>
public static class FakeParentingEx
{
    public static void SetFakeParent(this SceneObject child, Transform bone) =>
        child.GetComponentInParent<FakeParent>(true)!.AddChild(child, bone);
}
