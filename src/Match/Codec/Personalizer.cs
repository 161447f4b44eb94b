using Engine;
using Tharn.Common.WorldState;

namespace Common.Packer;

/// <summary>
/// The few fields that travel in a reduced form: prepare them on a state that is about to be sent, before its floats are rounded and
/// before it becomes history, and rebuild the full form on a state that was read.
/// </summary>
public static class Personalizer
{
    /// <summary>A heading this near to a full turn is sent as 0, not as 360.</summary>
    private const float AlmostFullTurn = 359.99426f;

    public static void PrePack(TableSet tableSet)
    {
        ReduceRotations(tableSet.CTransform);
        ReduceRotations(tableSet.BlockedTransform);
        foreach (var stacks in tableSet.WeaponStacks.Values) stacks.Stacks = Numbers.ToInt32(stacks.StacksExact);

        foreach (var mark in tableSet.MarkOwner.Values) mark.Progress = mark.ProgressExact;
    }

    public static void PostUnpack(TableSet tableSet)
    {
        RebuildRotations(tableSet.CTransform);
        RebuildRotations(tableSet.BlockedTransform);
    }

    private static void ReduceRotations(Table<CTransform> transforms)
    {
        foreach (var transform in transforms.Values)
        {
            var yaw = Rotations.ToEuler(transform.Rotation).Y;
            transform.YAxisAngleForSerialization = yaw > AlmostFullTurn ? yaw - 360 : yaw;
        }
    }

    private static void RebuildRotations(Table<CTransform> transforms)
    {
        foreach (var transform in transforms.Values) transform.Rotation = Rotations.Yaw(transform.YAxisAngleForSerialization);
    }
}
