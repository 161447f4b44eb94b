using System.Runtime.CompilerServices;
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

    /// <summary>One that stands on the bone itself has no later moment to notice that it is gone.</summary>
    protected override void OnDisabled()
    {
        foreach (ref var child in CollectionsMarshal.AsSpan(_children))
        {
            if (!child.IsShown || child.Bone.SceneObject.ActiveInHierarchy) continue;
            child.IsShown = child.Effect.Active = false;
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

public static class FakeParentingEx
{
    /// <summary>Objects outside a pool are led by what they follow.</summary>
    private static readonly ConditionalWeakTable<SceneObject, FakeParent> Led = [];

    public static void SetFakeParent(this SceneObject child, Transform bone)
    {
        if (child.GetComponentInParent<FakeParent>(true) is { } pool)
        {
            pool.AddChild(child, bone);
            return;
        }

        child.ClearFakeParent();
        var leader = bone.GetComponent<FakeParent>() ?? bone.SceneObject.AddComponent<FakeParent>();
        leader.AddChild(child, bone);
        Led.Add(child, leader);
    }

    /// <summary>Stays where it is from now on.</summary>
    public static void ClearFakeParent(this SceneObject child)
    {
        child.GetComponentInParent<FakeParent>(true)?.RemoveChild(child);
        if (Led.Remove(child, out var leader)) leader.RemoveChild(child);
    }
}
