using MoonSharp.Interpreter;

namespace Tharn.Meta;

/// <summary>Stands in for the player while counter scripts are tried: it refuses what the catalog lacks, and counts nothing.</summary>
internal sealed class ValidatingCounterPlayer(ICatalogData catalog, TharnBlueprintCollection tharns)
    : LuaScriptValidatingPlayer(tharns), IQuestCounterContext
{
    private readonly HashSet<int> _tharnDbIds = [.. tharns.Select(tharn => tharn.TharnDbId)];
    private readonly HashSet<string> _knownItems = new(
        tharns.Select(tharn => tharn.BalancePrefix.Value)
            .Concat(tharns.SelectMany(tharn => tharn.Abilities).Select(ability => ability.Type.Value)),
        StringComparer.InvariantCultureIgnoreCase);

    public int BattlesCounter => 0;

    public int PaymentCounter => 0;

    public int PlayerLevel => 0;

    public int UrlRedirectionCounter => 0;

    public int KillCounter(Table options)
    {
        var (killerId, victimId) = (options.Int("killerId"), options.Int("victimId"));
        return killerId is null && victimId is null
            ? throw new ArgumentException("Neither killerId nor victimId passed to KillCounter function")
            : Check(killerId) + Check(victimId);
    }

    public int KillCounter(int killerId, int victimId) => Check(killerId) + Check(victimId);

    public int KillCounter() => 0;

    public int TowerCaptureCounter(int? tharnId) => Check(tharnId);

    public int DamageCounter(int? tharnId) => Check(tharnId);

    public int TowerDamageCounter(int? tharnId) => Check(tharnId);

    public int EndGameCounter(string playerGameResult) => PlayerGameResult.Known.Any(result => result.StringValue == playerGameResult)
        ? 0
        : throw new ArgumentException($"Unknown game result '{playerGameResult}', known game results: "
            + string.Join(", ", PlayerGameResult.Known.Select(result => $"'{result.StringValue}'")));

    public int MedalCounter(string medalId)
    {
        Ensure.NotBlank(medalId, nameof(medalId));
        return 0;
    }

    public int CurrencySpentCounter(string currency)
    {
        Ensure.That(currency is "hard" or "soft", $"Unsupported currency '{currency}'");
        return 0;
    }

    public int CurrencyGainCounter(string currency) => CurrencySpentCounter(currency);

    public int TharnLevel(string type)
    {
        HasTharn(type);
        return 0;
    }

    public int ItemCounter(string thing) => _knownItems.Contains(thing) ? 0 : throw new ArgumentException($"Unknown item '{thing}'");

    public int OpenLootBoxCounter(string lootBoxId) => catalog.FindLootBox(LootBoxId.ValueOf(lootBoxId)).IsExists
        ? 0
        : throw new ArgumentException($"Unknown lootBoxId '{lootBoxId}'");

    private int Check(int? tharnId) => tharnId is not { } id || _tharnDbIds.Contains(id)
        ? 0
        : throw new ArgumentException($"Unknown a tharn dbId '{id}'");
}
