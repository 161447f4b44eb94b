using Nexarch.Infrastructure;

namespace Tharn.Meta;

/// <summary>Counts what happens in one operation, for the quests.</summary>
public interface IQuestCounters
{
    void Add(string name, int value);

    void Set(string name, int value);
}

/// <summary>
/// What happened in one operation, counted under names that the counter scripts of quests know how to ask for. Creatures go by their
/// ids in the content database.
/// </summary>
public sealed class QuestCounters : IQuestCounters, IHookNews
{
    public const string BattlesCounterName = "BattlesCounter";
    public const string PaymentCounterName = "PaymentCounter";
    public const string UrlRedirectionCounterName = "UrlRedirectionCounter";

    private readonly Dictionary<string, int> _counters = new(StringComparer.Ordinal);

    public QuestCounters()
    {
    }

    public QuestCounters(QuestCounters that) => AddAll(that);

    public bool IsEmpty => _counters.Count == 0;

    public static string CurrencySpentCounterName(Currency currency) => $"CurrencySpent/{currency.Name}";

    public static string CurrencyGainCounterName(Currency currency) => $"CurrencyGain/{currency.Name}";

    /// <summary>Without an id, any creature counts.</summary>
    public static string KillCounterName(int? killerId, int? victimId) => $"KillCounter/{killerId}/{victimId}";

    public static string EndGameCounterName(string playerGameResult) => $"EndGameCounter/{playerGameResult}";

    public static string TowerCaptureCounterName(int? tharnId) => $"TowerCaptureCounter/{tharnId}";

    public static string DamageCounterName(int? tharnId) => $"DamageCounter/{tharnId}";

    public static string TowerDamageCounterName(int? tharnId) => $"TowerDamageCounter/{tharnId}";

    public static string MedalCounterName(string medalId) => $"MedalCounter/{medalId}";

    public static string OpenLootBoxCounterName(LootBoxId lootBoxId) => $"OpenLootBoxCounter/{lootBoxId}";

    public int Get(string name) => _counters.GetValueOrDefault(name);

    public void Add(string name, int value) => _counters.Append(name, value);

    public void Set(string name, int value) => _counters[name] = value;

    public void AddAll(QuestCounters that)
    {
        foreach (var (name, value) in that._counters) Add(name, value);
    }
}
