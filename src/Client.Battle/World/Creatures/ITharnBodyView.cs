using Client.Creatures;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Finds the shown bodies of a match's creatures. One slot belongs to each avatar, by its index.</summary>
public interface ITharnBodyView
{
    int Count { get; }

    TharnBodyData this[int avatarIndex] { get; }

    /// <summary>All that can be seen: the fallen, too, until they have burnt away.</summary>
    IEnumerable<TharnBody> Seen { get; }

    /// <summary>Empty data for an avatar that was never shown.</summary>
    TharnBodyData FindBody(uint avatarId);
}

/// <summary>What a slot holds: nothing, resources on their way, or a living body.</summary>
public record struct TharnBodyData
{
    /// <summary>There is a body.</summary>
    public bool IsAlive;

    /// <summary>When the player spawned for whom the body was built.</summary>
    public int ServerSpawnTick;

    /// <summary>The creature that the slot was loaded for; 0 when it is empty.</summary>
    public uint DropTeamId;
    public TharnBody? Body;
    public TharnWeaponList Weapons;

    /// <summary>Null once the body is built.</summary>
    public TharnResourcesContainer? ResourcesContainer;
}

/// <summary>The weapons on one body, in the order of its mount points.</summary>
public sealed class TharnWeaponList() : List<WeaponBehaviour>(3)
{
    public MountPointScript? Frame { get; set; }
}
