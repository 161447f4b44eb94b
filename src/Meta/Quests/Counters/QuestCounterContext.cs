using MoonSharp.Interpreter;

namespace Tharn.Meta;

/// <summary>The player at the end of an operation, as counter scripts see him.</summary>
public sealed class QuestCounterContext : IQuestCounterContext
{
    private readonly Dictionary<string, int> _tharnLevels = new(StringComparer.InvariantCultureIgnoreCase);
    private readonly Dictionary<string, int> _unlockedItems = new(StringComparer.InvariantCultureIgnoreCase);
    private readonly QuestCounters _counters;

    /// <summary>What was spent and gained is the difference of the balances before and now.</summary>
    public QuestCounterContext(TharnPlayerView player, TharnPlayerSnapshotOnStart playerOnStart, QuestCounters questCounters)
    {
        PlayerLevel = player.Profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(1);
        var tharns = player.Inventory.FindAllTharn();
        foreach (var tharn in tharns)
        {
            var type = tharn.BalancePrefix.Value;
            _tharnLevels[type] = Math.Max(tharn.Level, _tharnLevels.GetValueOrDefault(type));
        }

        var abilities = tharns
            .SelectMany(tharn => tharn.Abilities)
            .Where(ability => ability.Lock.IsUnlocked)
            .Select(ability => ability.Type.Value);
        foreach (var thing in tharns.Select(tharn => tharn.BalancePrefix.Value).Concat(abilities).Distinct(StringComparer.Ordinal))
            _unlockedItems.Inc(thing);

        _counters = new QuestCounters(questCounters);
        if (!questCounters.IsEmpty || playerOnStart != new TharnPlayerSnapshotOnStart(player.Wallet.Hard, player.Wallet.Soft))
            Observation.SawPassingThing();

        SetFlow(TharnCurrency.Hard, playerOnStart.Hard, player.Wallet.Hard);
        SetFlow(TharnCurrency.Soft, playerOnStart.Soft, player.Wallet.Soft);
    }

    public int BattlesCounter => _counters.Get(QuestCounters.BattlesCounterName);

    public int PaymentCounter => _counters.Get(QuestCounters.PaymentCounterName);

    public int PlayerLevel { get; }

    public int UrlRedirectionCounter => _counters.Get(QuestCounters.UrlRedirectionCounterName);

    public int KillCounter(Table options) =>
        _counters.Get(QuestCounters.KillCounterName(options.Int("killerId"), options.Int("victimId")));

    public int KillCounter(int killerId, int victimId) => _counters.Get(QuestCounters.KillCounterName(killerId, victimId));

    public int KillCounter() => _counters.Get(QuestCounters.KillCounterName(null, null));

    public int TowerCaptureCounter(int? tharnId) => _counters.Get(QuestCounters.TowerCaptureCounterName(tharnId));

    public int DamageCounter(int? tharnId) => _counters.Get(QuestCounters.DamageCounterName(tharnId));

    public int TowerDamageCounter(int? tharnId) => _counters.Get(QuestCounters.TowerDamageCounterName(tharnId));

    public int EndGameCounter(string playerGameResult) => _counters.Get(QuestCounters.EndGameCounterName(playerGameResult));

    public int MedalCounter(string medalId) => _counters.Get(QuestCounters.MedalCounterName(medalId));

    public int CurrencySpentCounter(string currency) =>
        _counters.Get(QuestCounters.CurrencySpentCounterName(Currency.ValueOf(currency)));

    public int CurrencyGainCounter(string currency) =>
        _counters.Get(QuestCounters.CurrencyGainCounterName(Currency.ValueOf(currency)));

    public int TharnLevel(string type) => _tharnLevels.GetValueOrDefault(type);

    public int ItemCounter(string thing) => _unlockedItems.GetValueOrDefault(thing);

    public int OpenLootBoxCounter(string lootBoxId) =>
        _counters.Get(QuestCounters.OpenLootBoxCounterName(LootBoxId.ValueOf(lootBoxId)));

    private void SetFlow(Currency currency, int before, int now)
    {
        _counters.Set(QuestCounters.CurrencySpentCounterName(currency), Math.Max(0, before - now));
        _counters.Set(QuestCounters.CurrencyGainCounterName(currency), Math.Max(0, now - before));
    }
}
