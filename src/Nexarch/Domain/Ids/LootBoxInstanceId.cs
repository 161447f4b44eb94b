using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Model;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>The number of one loot box that a player holds.</summary>
public sealed class LootBoxInstanceId(int value) : IntId<LootBoxInstanceId>(value), ILoggable
{
    private static readonly LootBoxInstanceId[] Shared =
        [.. Enumerable.Range(0, 10_000).Select(number => new LootBoxInstanceId(number))];

    public static readonly LootBoxInstanceId Zero = Shared[0];

    public static LootBoxInstanceId ValueOf(int value)
    {
        Ensure.That(value >= 0, "Loot box ID can't be less then zero.");
        return value < Shared.Length ? Shared[value] : new LootBoxInstanceId(value);
    }

    public LogPair ToLogPair() => new("loot_box_instance_id", Value.ToString());
}
