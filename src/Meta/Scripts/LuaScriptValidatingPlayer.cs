namespace Tharn.Meta;

/// <summary>
/// Stands in for the player while the catalog's scripts are tried: it refuses creatures, abilities and time spans that don't exist and
/// else gives fixed answers. Derive from it as from <see cref="LuaScriptPlayerContext"/>.
/// </summary>
public class LuaScriptValidatingPlayer(TharnBlueprintCollection tharns) : ILuaScriptPlayer
{
    private readonly IReadOnlyCollection<string> _abilities = [.. tharns
        .SelectMany(tharn => tharn.Abilities)
        .Select(ability => ability.Type.Value)
        .Distinct(StringComparer.InvariantCultureIgnoreCase)];

    private readonly IReadOnlyCollection<TharnBalancePrefix> _tharnBalances = [.. tharns.Select(tharn => tharn.BalancePrefix).Distinct()];

    public int GamesCount => 0;

    public bool HasPremium => false;

    public int CurrentLeagueRating => 0;

    public int MaxLeagueRating => 0;

    public bool HasActivePremiumBattlePass => false;

    public bool IsBattlePassSeasonActive => true;

    public int BattlePassLevel => 1;

    public bool IsBattlePassLastLevelReached => true;

    public int CurrencyAmount(string currency) => 0;

    public bool HasCurrency(string currency) => true;

    public bool IsInExperimentGroup(string experiment, string group) => false;

    public string? GetExperimentGroup(string experiment) => null;

    public bool HasTharn(string type) => _tharnBalances.Contains(new TharnBalancePrefix(type))
        ? true
        : throw new ArgumentException($"Not a tharn balance prefix '{type}', known prefixes: {KnownPrefixes}");

    public bool HasTharnWithLevel(string type, int level)
    {
        HasTharn(type);
        var progression = tharns.Find(new TharnBalancePrefix(type)).Value.Progression;
        return progression.FindBalanceFor(level).IsExists
            ? true
            : throw new ArgumentException(
                $"Tharn '{type}' level should be in range [{progression.FirstLevel} .. {progression.LastLevel}]");
    }

    public bool AllTharnsWithLevel(string type, int level) => HasTharnWithLevel(type, level);

    public bool HasLockedAbility(string tharn, string ability)
    {
        Ensure.NotBlank(tharn, nameof(tharn));
        Ensure.NotBlank(ability, nameof(ability));
        if (!tharns.Find(new TharnBalancePrefix(tharn)).TryGetValue(out var blueprint))
            throw new ArgumentException($"Can't find tharn with prefix '{tharn}', known prefixes: {KnownPrefixes}");

        return blueprint.Abilities.Find(new AbilityType(ability)).IsExists
            ? true
            : throw new ArgumentException(
                $"Can't find tharn ability '{tharn}/{ability}', known abilities: "
                + string.Join(", ", blueprint.Abilities.Select(known => known.Type.Value)));
    }

    public bool HasUnlockedAbility(string tharn, string ability) => HasLockedAbility(tharn, ability);

    public bool HasAvailableTharns(string type) => HasTharn(type);

    public bool HasAvailableAbilities(string ability) => HasAbility(ability);

    public bool HasAbility(string ability) => _abilities.Contains(ability, StringComparer.InvariantCultureIgnoreCase)
        ? true
        : throw new ArgumentException(
            $"Unknown ability '{ability}', known are: {string.Join(", ", _abilities.Select(known => $"'{known}'"))}");

    private string KnownPrefixes => string.Join(", ", _tharnBalances.Select(known => $"'{known}'"));
}
