/*
 * Turns the bits of a message back into field values, counts, positions and entity ids. Every read
 * moves the one shared unpacker forward, so calls must mirror those made on RowWriter in order and
 * width. A failed check throws DamagedMessageException, on which StatePacker clears the set being
 * filled.
 */
namespace Common.Packer;

/// <summary>Reads what <see cref="RowWriter"/> wrote. Every count, position and reference is checked before it is used.</summary>
public ref struct RowReader(BitUnpacker unpacker, ReadOnlySpan<uint> entityIds, int entityBits, bool isSnapshot)
{
    private readonly ReadOnlySpan<uint> _entityIds = entityIds;

    public readonly bool IsSnapshot => isSnapshot;

    /// <summary>
    /// Must be set for each list table before its first ItemCount, since a width left from another
    /// table would shift every later read.
    /// </summary>
    public int ItemCountBits { get; set; }

    public readonly int EntityCount => _entityIds.Length;

    public readonly uint Number(int bits) => unpacker.UnpackUInt32(bits);

    public readonly bool Bool() => unpacker.UnpackUInt32(1) != 0;

    public readonly float Float() => unpacker.UnpackFloat();

    public readonly Vector2 Float2() => unpacker.UnpackVector2();

    public readonly Vector3 Float3() => unpacker.UnpackVector3();

    public readonly float Steps(float offset, float scale, int bits) => Quantiser.Decode(unpacker.UnpackUInt32(bits), offset, scale);

    public readonly Vector2 Steps2(float offset, float scale, int bits)
    {
        // RowWriter writes X before Y, so X is read into a local first.
        var x = Steps(offset, scale, bits);
        return new Vector2(x, Steps(offset, scale, bits));
    }

    public readonly Vector3 Steps3(float offset, float scale, int bits)
    {
        var x = Steps(offset, scale, bits);
        var y = Steps(offset, scale, bits);
        return new Vector3(x, y, Steps(offset, scale, bits));
    }

    public readonly string Text() => unpacker.UnpackString();

    public readonly void Numbers(ref uint[]? values, int bits) => unpacker.UnpackUInt32Array(ref values, bits, 0);

    /// <summary>
    /// The limit itself is allowed. StatePacker, for instance, passes the bits left divided by 4
    /// for added entities, as each id takes at least 4 bits: 40 bits left allow 10.
    /// </summary>
    public readonly int Count(int limit)
    {
        var count = (int)unpacker.UnpackUInt32(entityBits);
        DamagedMessageException.ThrowIf(count > limit, "A count is larger than what it counts.");
        return count;
    }

    /// <summary>The next of some ascending positions below the limit.</summary>
    public readonly int Position(int previous, int limit)
    {
        // With previous 2 and limit 5, only 3 and 4 pass. Refusing equal positions also rules out
        // duplicates, which the merge in StatePacker.ReadEntities relies on.
        var position = (int)unpacker.UnpackUInt32(entityBits);
        DamagedMessageException.ThrowIf(position <= previous || position >= limit, "A position is out of order.");
        return position;
    }

    public readonly void Positions(List<int> positions, int count, int limit)
    {
        // Starting at -1 lets the first position be 0. The list is appended to, so the caller
        // clears it beforehand.
        var position = -1;
        for (var i = 0; i < count; i++)
        {
            position = Position(position, limit);
            positions.Add(position);
        }
    }

    /// <summary>
    /// Makes no check of its own, so pass a position that Position has already held below
    /// EntityCount.
    /// </summary>
    public readonly uint EntityAt(int position) => _entityIds[position];

    public readonly uint Entity()
    {
        // References count from 1, as 0 means no entity. With ids 4, 9 and 12, 2 gives 9, 3 gives
        // 12 and 4 is refused.
        var reference = (int)unpacker.UnpackUInt32(entityBits);
        DamagedMessageException.ThrowIf(reference > _entityIds.Length, "A field names an entity that the message lacks.");
        return reference == 0 ? 0 : _entityIds[reference - 1];
    }

    /// <summary>An item takes at least one bit: a count that the rest of the message can't hold is refused before room is made.</summary>
    public readonly int ItemCount()
    {
        var count = (int)unpacker.UnpackUInt32(ItemCountBits);
        DamagedMessageException.ThrowIf(count > unpacker.BitsLeft, "A list is longer than the message.");
        return count;
    }
}
