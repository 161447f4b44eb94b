using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>A catalog loot box.</summary>
public sealed class LootBoxId(string id) : StringId<LootBoxId>(id), ILoggable
{
    private static readonly Interner<LootBoxId> Known = new(text => new LootBoxId(text));

    public static LootBoxId ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("loot_box_id", Value);
}

/// <summary>One group of contents inside a loot box.</summary>
public sealed class LootBoxGroupId(string id) : StringId<LootBoxGroupId>(id);
