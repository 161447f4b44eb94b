using MoonSharp.Interpreter;

namespace Tharn.Meta;

/// <summary>What a quest's counter script may ask; it stands before the script as "Q". Without an id, any creature counts.</summary>
public interface IQuestCounterContext
{
    int BattlesCounter { get; }

    int PaymentCounter { get; }

    int PlayerLevel { get; }

    int UrlRedirectionCounter { get; }

    /// <summary>The table may name a "killerId" and a "victimId".</summary>
    int KillCounter(Table options);

    int KillCounter(int killerId, int victimId);

    int KillCounter();

    int TowerCaptureCounter(int? tharnId);

    int DamageCounter(int? tharnId);

    int TowerDamageCounter(int? tharnId);

    int EndGameCounter(string playerGameResult);

    int MedalCounter(string medalId);

    int CurrencySpentCounter(string currency);

    int CurrencyGainCounter(string currency);

    /// <summary>The highest level among the player's creatures of a kind.</summary>
    int TharnLevel(string type);

    /// <summary>How often the player owns a creature or an ability.</summary>
    int ItemCounter(string thing);

    int OpenLootBoxCounter(string lootBoxId);
}

/// <summary>Reads the tables that scripts pass.</summary>
internal static class LuaTableExtensions
{
    public static int? Int(this Table options, string key) =>
        options.Get(key).CastToNumber() is { } number ? (int)Math.Round(number, MidpointRounding.ToEven) : null;
}
