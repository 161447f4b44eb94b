using System.Diagnostics;

namespace Common.Packer;

/// <summary>Writes the fields of rows, each in the coding that its schema mark asks for.</summary>
public ref struct RowWriter(BitPacker packer, ReadOnlySpan<uint> entityIds, int entityBits, bool isSnapshot)
{
    private readonly ReadOnlySpan<uint> _entityIds = entityIds;

    /// <summary>Full snapshots and deltas differ in the width of a few fields.</summary>
    public readonly bool IsSnapshot => isSnapshot;

    /// <summary>The width of item counts in the list table that is being written.</summary>
    public int ItemCountBits { get; set; }

    public readonly void Number(uint value, int bits) => packer.PackUInt32(value, bits);

    /// <summary>Writes one bit and returns it, for what follows only then.</summary>
    public readonly bool Bool(bool value)
    {
        packer.PackUInt32(value ? 1u : 0u, 1);
        return value;
    }

    public readonly void Float(float value) => packer.PackFloat(value);

    public readonly void Float(Vector2 value) => packer.PackVector2(value);

    public readonly void Float(Vector3 value) => packer.PackVector3(value);

    public readonly void Steps(float value, float offset, float scale, int bits) =>
        packer.PackUInt32(Quantiser.Encode(value, offset, scale), bits);

    public readonly void Steps(Vector2 value, float offset, float scale, int bits)
    {
        Steps(value.X, offset, scale, bits);
        Steps(value.Y, offset, scale, bits);
    }

    public readonly void Steps(Vector3 value, float offset, float scale, int bits)
    {
        Steps(value.X, offset, scale, bits);
        Steps(value.Y, offset, scale, bits);
        Steps(value.Z, offset, scale, bits);
    }

    public readonly void Text(string? value) => packer.PackString(value);

    public readonly void Numbers(uint[]? values, int bits) => packer.PackUInt32Array(values ?? [], bits, 0);

    /// <summary>A count of entities or rows, or the position of one.</summary>
    public readonly void Position(int value) => packer.PackUInt32((uint)value, entityBits);

    /// <summary>The position of an entity of the message.</summary>
    public readonly void PositionOf(uint id)
    {
        var position = _entityIds.BinarySearch(id);
        Debug.Assert(position >= 0, $"A row belongs to {id}, which is no entity.");
        Position(position);
    }

    /// <summary>A field that names an entity, which may be none or one that is gone: both travel as 0.</summary>
    public readonly void Entity(uint id) => Position(id == 0 ? 0 : Math.Max(_entityIds.BinarySearch(id), -1) + 1);

    public readonly void ItemCount(int count) => packer.PackUInt32((uint)count, ItemCountBits);
}
