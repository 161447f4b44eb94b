namespace Tharn.Meta;

/// <summary>
/// A player at one instant, as scripts see him; derive from it to add what one kind of script may ask besides. What many scripts ask of
/// the creatures is looked up once.
/// </summary>
public class LuaScriptPlayerContext : ILuaScriptPlayer
{
    private readonly TharnPlayerView _player;
    private readonly Lazy<Creatures> _creatures;
    private TimeSpan _ahead;

    public LuaScriptPlayerContext(ITharnCatalog catalog, TharnPlayerView player, DateTimeOffset now)
    {
        _player = player;
        Now = now;
        _creatures = new(() => new Creatures(catalog, player));
        GamesCount = player.Profile.BattleStatistics.GamesCount;
        HasPremium = player.Premium.IsActing(now);
    }

    public DateTimeOffset Now { get; }

    /// <summary>A script has asked how long ago something was.</summary>
    public bool HasToldTimeSpan { get; private set; }

    public int GamesCount { get; }

    public bool HasPremium { get; }

    public int CurrentLeagueRating => _player.Profile.League.Rating.Value;

    public int MaxLeagueRating => _player.Profile.League.RatingMax.Value;

    public bool HasActivePremiumBattlePass => ActiveBattlepass.Map(battlepass => battlepass.Purchased).GetOrElse(false);

    public bool IsBattlePassSeasonActive => ActiveBattlepass.IsExists;

    public int BattlePassLevel => ActiveBattlepass.FlatMap(battlepass => battlepass.Level).GetOrElse(0);

    public bool IsBattlePassLastLevelReached => ActiveBattlepass.Map(battlepass => battlepass.IsLastLevelReached).GetOrElse(false);

    private Option<Battlepass> ActiveBattlepass => _player.BattlepassManager.Battlepass.Filter(battlepass => battlepass.IsActive(Now));

    public bool HasTharn(string type) => _creatures.Value.Levels.ContainsKey(type);

    public bool HasTharnWithLevel(string type, int level) =>
        _creatures.Value.Levels.TryGetValue(type, out var levels) && levels.Max >= level;

    public bool AllTharnsWithLevel(string type, int level) =>
        _creatures.Value.Levels.TryGetValue(type, out var levels) && levels.Min >= level;

    public bool HasLockedAbility(string tharn, string ability) => _creatures.Value.Abilities.ContainsLocked(tharn, ability);

    public bool HasUnlockedAbility(string tharn, string ability) => _creatures.Value.Abilities.ContainsUnlocked(tharn, ability);

    public bool HasAvailableTharns(string type) => _creatures.Value.Available.GetValueOrDefault(type) > 0;

    public bool HasAvailableAbilities(string ability) => _creatures.Value.AvailableAbilities.GetValueOrDefault(ability) > 0;

    public bool IsInExperimentGroup(string experiment, string group) =>
        Enum.TryParse<ExperimentGroup>(group, ignoreCase: true, out var known) && FindGroup(experiment).Match(known);

    public string? GetExperimentGroup(string experiment) => FindGroup(experiment).Map(group => group.ToString()).GetOrElse(null);

    public int CurrencyAmount(string currency) => _player.Wallet.Raw[Currency.ValueOf(currency)];

    public bool HasCurrency(string currency) => CurrencyAmount(currency) > 0;

    /// <summary>
    /// The time since a date, or the default if there is none, counted in the unit that the default's text ends with: d, h or m.
    /// </summary>
    public double GetTimeSpanOrDefault(string defaultTimeSpan, Option<DateTimeOffset> dateTime)
    {
        HasToldTimeSpan |= dateTime.IsExists;
        if (!dateTime.Map(date => Now + _ahead - date).TryGetValue(out var span)
            && !BundleValueConversions.TryConvertStringToTimeSpan(defaultTimeSpan, out span))
        {
            throw LuaScriptTime.Unsupported(defaultTimeSpan);
        }

        return LuaScriptTime.ConvertTime(defaultTimeSpan)(span);
    }

    /// <summary>What a script will say later if nothing else happens. Asks for time spans are forgotten with it.</summary>
    internal T LookAhead<T>(TimeSpan ahead, Func<T> script)
    {
        _ahead = ahead;
        try
        {
            return script();
        }
        finally
        {
            (_ahead, HasToldTimeSpan) = (TimeSpan.Zero, false);
        }
    }

    private Option<ExperimentGroup> FindGroup(string experiment) => string.IsNullOrWhiteSpace(experiment)
        ? default
        : _player.Experiments.GetExperimentGroup(new ExperimentId(experiment));

    /// <summary>Each list is made when the first script asks for it, which most don't.</summary>
    private sealed class Creatures(ITharnCatalog catalog, TharnPlayerView player)
    {
        private readonly IReadOnlyList<Tharn> _all = player.Inventory.FindAllTharn();

        /// <summary>How many more of each ability the player may get.</summary>
        public Dictionary<string, int> AvailableAbilities => field ??= CountAvailableAbilities();

        /// <summary>How many more of each type the player may get.</summary>
        public Dictionary<string, int> Available => field ??= CountAvailable();

        public Dictionary<string, TharnLevels> Levels => field ??= FindLevels();

        public LuaScriptItemsCollection<Ability> Abilities => field ??= SortAbilities();

        private Dictionary<string, int> CountAvailableAbilities()
        {
            var available = new Dictionary<string, int>(StringComparer.InvariantCultureIgnoreCase);
            foreach (var sameKind in _all.GroupBy(tharn => tharn.BalancePrefix))
            {
                foreach (var ability in sameKind.SelectMany(tharn => tharn.Abilities).GroupBy(ability => ability.Type.Value))
                {
                    available[ability.Key] = sameKind.Count()
                        - ability.Where(one => one.Lock.IsUnlockedByNonTriggeredStrategies).Select(one => one.Id).Distinct().Count();
                }
            }

            return available;
        }

        private Dictionary<string, int> CountAvailable()
        {
            var available = new Dictionary<string, int>(StringComparer.InvariantCultureIgnoreCase);
            foreach (var blueprint in catalog.Tharns) available[blueprint.BalancePrefix.Value] = blueprint.MaxCount;
            foreach (var tharn in _all)
            {
                var type = tharn.BalancePrefix.Value;
                available[type] = available.TryGetValue(type, out var left) ? left - 1 : 0;
            }

            return available;
        }

        private Dictionary<string, TharnLevels> FindLevels()
        {
            var found = new Dictionary<string, TharnLevels>(StringComparer.InvariantCultureIgnoreCase);
            foreach (var tharn in _all)
            {
                if (found.TryGetValue(tharn.BalancePrefix.Value, out var levels)) levels.Apply(tharn.Level);
                else found.Add(tharn.BalancePrefix.Value, new TharnLevels(tharn.Level));
            }

            return found;
        }

        private LuaScriptItemsCollection<Ability> SortAbilities()
        {
            var abilities = new LuaScriptItemsCollection<Ability>(
                tharn => tharn.Abilities, ability => ability.Type.Value, ability => (ability.Lock.IsLocked, ability.Lock.IsUnlocked));
            foreach (var tharn in _all) abilities.Register(tharn);
            return abilities;
        }
    }
}
