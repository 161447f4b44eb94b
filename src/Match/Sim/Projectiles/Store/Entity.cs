namespace Tharn.Common.Projectiles.Ecs;

/// <summary>
/// The id of one projectile in its match's <see cref="World"/>: an index in the low 24 bits and that index's generation in the high 8,
/// so that an id kept after its projectile is gone names nobody, and not the next projectile at the same index.
/// </summary>
public readonly record struct Entity(uint Id) : IComparable<Entity>
{
    internal const int IndexBits = 24;

    public static Entity Invalid => default;

    public bool IsValid => Id != 0;

    internal int Index => (int)(Id & ((1u << IndexBits) - 1));

    internal byte Generation => (byte)(Id >> IndexBits);

    internal static Entity From(int index, byte generation) => new((uint)index | ((uint)generation << IndexBits));

    public int CompareTo(Entity other) => Id.CompareTo(other.Id);

    public static bool operator <(Entity left, Entity right) => left.Id < right.Id;

    public static bool operator >(Entity left, Entity right) => left.Id > right.Id;

    public static implicit operator Entity(uint id) => new(id);
}
