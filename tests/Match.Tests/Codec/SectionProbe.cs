using Common.ECS;
using Common.Packer;

namespace Tharn.Tests.Codec;

/// <summary>Cuts the bits of one table out of a message. "Entities" stands for what comes before the tables.</summary>
internal sealed class SectionProbe<TSet, TEntity>(StatePacker<TSet, TEntity> packer, Func<TSet> create)
    where TSet : EntitySet<TSet, TEntity>
    where TEntity : EntityHandle<TSet>, new()
{
    private readonly byte[] _buffer = new byte[10_000];
    private readonly BitPacker _bits = new();

    /// <summary>The table in a snapshot.</summary>
    public string Whole(string table, Action<TSet> fill, uint? client = null)
    {
        var set = create();
        fill(set);
        _bits.Reset(_buffer, 0, _buffer.Length);
        if (client is { } id) packer.PersonalizedPack(set, _bits, id);
        else packer.Pack(set, _bits);

        return Cut(table);
    }

    /// <summary>The table in the delta from the filled set to the changed one.</summary>
    public string Change(string table, Action<TSet> fill, Action<TSet> change, uint? client = null)
    {
        var (was, now) = (create(), create());
        fill(was);
        ((dynamic)now).Copy((dynamic)was);
        change(now);
        _bits.Reset(_buffer, 0, _buffer.Length);
        if (client is { } id) packer.PersonalizedPackDiff(was, now, _bits, id);
        else packer.PackDiff(was, now, _bits);

        return Cut(table);
    }

    private string Cut(string table)
    {
        var bits = string.Concat(_buffer.Select(b => Convert.ToString(b, 2).PadLeft(8, '0')));
        var start = 32 + packer.EntityBits;
        if (table == "Entities") return bits[..start];

        var sections = packer.SectionBits.ToList();
        start += sections.TakeWhile(section => section.Table != table).Sum(section => section.Bits);
        return bits.Substring(start, sections.Single(section => section.Table == table).Bits);
    }
}
