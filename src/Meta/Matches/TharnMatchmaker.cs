using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Who plays with whom: people of about the same rating and strength, and bots of the same where there are too few.</summary>
public sealed class TharnMatchmaker : TwoTeamsMatchmaker
{
    /// <summary>By so many steps of skill the bots of a match together make up for somebody who never wins, or who always does.</summary>
    private const double PersonInSteps = 9;

    /// <summary>Who wins so much less than is usual, counts as somebody who never does.</summary>
    private const double GreatLack = 0.25;

    /// <summary>
    /// So many matches of one player say half as much of him as all of them would. If they were few, each would decide the next one.
    /// </summary>
    private const double TellingMatches = 8;

    private const int RatingSpread = 40, LevelSpread = 2;

    private volatile BotCast _bots = new(default, new BotGeneratorConfig([], []));
    private int _namedBots;

    /// <summary>
    /// A client says where its player would like to play, never how strong he is, not even while the game doesn't know that yet.
    /// </summary>
    public override IReadonlyBundle Heed(IReadonlyBundle said)
    {
        var heeded = said.ToDictionary();
        foreach (var path in TharnMatchmakingInfoProvider.All) heeded.Remove(path);
        foreach (var (path, value) in said)
        {
            // Which of them counts, the match server that asks decides.
            if (path.Value.StartsWith(MatchmakingAttributes.RegionPingPrefix, StringComparison.Ordinal)) heeded[path] = value.AsLong();
            else if (path == MatchmakingAttributes.SeatKey) heeded[path] = value.AsString();
        }

        return new ReadonlyBundle(heeded, copyOnWrite: false);
    }

    protected override int GetTeamSize(ICatalog catalog, Searcher first)
    {
        var typed = TharnCatalog.Create(catalog);
        return typed.UseLeagueBasedSettings
            ? LeagueOf(typed, first.Member).TeamSize.MaxTeamSize
            : typed.GearScoreGroups.GetGroup(GearScoreOf(first.Member)).Map(group => group.TeamSize.MaxTeamSize).GetOrElse(5);
    }

    /// <summary>Beginners meet bots first, and at once.</summary>
    protected override TimeSpan GetPatience(ICatalog catalog, Searcher first) =>
        PlaysAgainstBots(catalog, first.Member) ? TimeSpan.Zero : ConfigOf(catalog, first.Member).BotMatchTime;

    protected override bool Fits(ICatalog catalog, Searcher first, Searcher other)
    {
        var (typed, config) = (TharnCatalog.Create(catalog), ConfigOf(catalog, first.Member));
        if (typed.Leagues.MatchInSameLeagueGroups && LeagueOf(typed, first.Member).Id != LeagueOf(typed, other.Member).Id) return false;
        var limit = first.Waiting < config.HardMatchTime ? config.MaxDistanceSoft : config.MaxDistanceHard;
        var distance = MatchmakingVector.Distance(VectorOf(typed, config, first.Member), VectorOf(typed, config, other.Member));
        return distance <= limit && !PlaysAgainstBots(catalog, first.Member) && !PlaysAgainstBots(catalog, other.Member);
    }

    /// <summary>
    /// Somebody waits a while for a server of a nearer region, and then takes what there is. Whoever has measured nothing plays anywhere.
    /// </summary>
    protected override bool Reaches(ICatalog catalog, Searcher searcher, IReadonlyBundle server)
    {
        var region = server.GetStringOptional(MatchmakingAttributes.Region).GetOrElse("");
        if (!searcher.Member.Attributes.GetLongOptional(MatchmakingAttributes.RegionPingPrefix + region).TryGetValue(out var ping))
            return true;

        var config = ConfigOf(catalog, searcher.Member);
        var patience = ping >= MatchmakingAttributes.NoPing ? config.UnreachablePingWaitTime
            : config.MaxPing.TryGetValue(out var limit) && ping > limit ? config.BadPingWaitTime
            : TimeSpan.Zero;
        return searcher.Waiting >= patience;
    }

    /// <summary>A squad fights in the league of its strongest member, as its screen says.</summary>
    protected override int GetRank(GameMemberPlayer player) => RatingOf(player);

    protected override IReadonlyBundle CreateAttributes(ICatalog catalog, IReadOnlyList<GameMemberPlayer> players)
    {
        var typed = TharnCatalog.Create(catalog);
        var league = LeagueOf(typed, players[0]);
        var group = players[0].Attributes.GetIntOptional(TharnMatchmakingInfoProvider.SpawnTypeExperimentGroupAttr)
            .Map(value => (ExperimentGroup)value);
        return new ReadonlyBundle(
            new Dictionary<BundlePath, BundleValue>
            {
                [MatchmakingAttributes.Map] = ChooseMap(typed, players).Value,
                [MatchmakingAttributes.SpawnType] = (int)league.SpawnConfig.Resolve(group),
                [MatchmakingAttributes.GearScore] = players.Average(GearScoreOf),
                [MatchmakingAttributes.LeagueRating] = (int)players.Average(RatingOf),
                [MatchmakingAttributes.WinRate] = players.Average(player => WinRateOf(league.MatchingConfig, player)),
            },
            copyOnWrite: false);
    }

    protected override IReadonlyBundle Describe(ICatalog catalog, GameMemberPlayer player)
    {
        var attributes = player.Attributes.ToDictionary();
        attributes["gearscore"] = GearScoreOf(player);
        attributes["mm_league_rating"] = RatingOf(player);
        attributes["mm_vector"] = VectorOf(TharnCatalog.Create(catalog), ConfigOf(catalog, player), player);
        return new ReadonlyBundle(attributes, copyOnWrite: false);
    }

    protected override double GetStrength(ICatalog catalog, Searcher first, GameMemberPlayer player)
    {
        var config = ConfigOf(catalog, first.Member);
        return config.BalancedNewGames ? VectorOf(TharnCatalog.Create(catalog), config, player).Sum() : 0;
    }

    protected override GameMemberBot CreateBot(ICatalog catalog, PlayerId id, BotPlace place)
    {
        var first = place.First.Member;
        var typed = TharnCatalog.Create(catalog);
        var bots = GetBots(typed);
        var isBeginner = PlaysAgainstBots(catalog, first);
        var special = place.IsAlly ? bots.StarterAllyBotDefinitions : bots.StarterEnemyBotDefinitions;
        var candidates = isBeginner && special.Count > 0 ? special : bots.GenericBotDefinitions;
        var fitting = new BotDefinitionCollection(bots.Names, candidates)
            .FindDefinitionsFor(GearScoreOf(first), new LeagueRating(RatingOf(first)), _ => true).Definitions;
        var definition = Pick(fitting.Count > 0 ? fitting : candidates);
        var extraSkill = isBeginner ? 0 : GetExtraSkill(ConfigOf(catalog, first), place);
        var snapshot = BotFactory.Create(typed, definition, PickName(), Improve, StandBeside(typed, first));
        return new GameMemberBot(id, snapshot, ReadonlyBundle.Empty);

        string Improve(string behaviour) => BotBehaviourStrategies.FindBetter(typed.BotBehaviourStrategies, behaviour, extraSkill);
    }

    /// <summary>Bots are of the league that they play in, and have come about as far as the people there.</summary>
    private static BotStanding StandBeside(TharnCatalog catalog, GameMemberPlayer player)
    {
        var rating = new LeagueRating(Math.Max(0, RatingOf(player) + Random.Shared.Next(-RatingSpread, RatingSpread + 1)));
        if (catalog.Leagues.Groups.GetGroupBy(rating).Id != LeagueOf(catalog, player).Id) rating = new(RatingOf(player));
        var profile = new TharnPlayerSnapshot(player.Snapshot, PlayerDataVersion.Initial, catalog).Profile;
        var level = profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(1);
        return new(rating, level + Random.Shared.Next(-LevelSpread, LevelSpread + 1));
    }

    /// <summary>Bots make up for people: those who seldom win get better ones, and those who mostly do meet better ones.</summary>
    private static double GetExtraSkill(MatchingConfig config, BotPlace place)
    {
        return config.BalancedNewGames ? PersonInSteps * (LackOf(place.Allies) - LackOf(place.Enemies)) / place.BotCount : 0;

        double LackOf(IEnumerable<GameMemberPlayer> players) => players.GroupBy(PartyOf).Sum(friends =>
        {
            // Friends win and lose together, so what their matches tell counts once. But they are more of their team: a match says more of
            // them, and together they can differ from others by more than one.
            var lack = friends.Average(player =>
            {
                var matches = friends.Count() * Math.Max(0, GamesOf(player) - config.BotOnlyMatches);
                return (config.DefaultWinRate.Value - WinRateOf(config, player)) * matches / (matches + TellingMatches);
            });
            return Math.Clamp(lack / GreatLack, -friends.Count(), friends.Count());
        });
    }

    private static bool PlaysAgainstBots(ICatalog catalog, GameMemberPlayer player)
    {
        var config = ConfigOf(catalog, player);
        return GamesOf(player) < config.BotOnlyMatches
            || config.LeagueBotsOnlyMatches.Map(rating => RatingOf(player) < rating).GetOrElse(false);
    }

    private static MapId ChooseMap(TharnCatalog catalog, IReadOnlyList<GameMemberPlayer> players)
    {
        var experience = players.Min(GamesOf);
        var known = catalog.Maps.Where(map => map.RequiredGamesCount <= experience).ToList();
        var choice = new OneOf<MapId>();
        foreach (var map in known.Count > 0 ? known : catalog.Maps) choice.Add(map.Weight, map.Id);

        // A lone player may say where to play, also before he would come there by himself.
        return players.Count == 1
            && players[0].Attributes.GetStringOptional(MatchmakingAttributes.MapPreference).TryGetValue(out var wanted)
            && catalog.Maps.Any(map => map.Id == MapId.ValueOf(wanted))
            ? MapId.ValueOf(wanted)
            : choice.Get().GetOrThrow(() => new TharnException("The catalog has no map"));
    }

    private static double[] VectorOf(TharnCatalog catalog, MatchingConfig config, GameMemberPlayer player)
    {
        WinRate winRate = WinRateOf(config, player);
        var strength = MatchmakingVector.Create(config, TeamStrengthOf(catalog, config, player) * config.DropTeamK, winRate.AsOption());
        return [.. strength.Components, RatingOf(player) * config.LeagueRatingK];
    }

    /// <summary>The gear score, in which a league may count some slots for more than others.</summary>
    private static double TeamStrengthOf(TharnCatalog catalog, MatchingConfig config, GameMemberPlayer player) =>
        config.CountsSlotsAlike
        || !player.Attributes.GetDoubleArrayOptional(TharnMatchmakingInfoProvider.SlotsGearScoreAttr).TryGetValue(out var slots)
            ? GearScoreOf(player)
            : DropTeamVector.Create(catalog, [.. slots!.Zip(config.DropTeamSlotK, (score, weight) => score * weight)]).GearScore;

    private static int GamesOf(GameMemberPlayer player) => player.Attributes.GetInt(TharnMatchmakingInfoProvider.GamesCountAttr, 0);

    private static double WinRateOf(MatchingConfig config, GameMemberPlayer player) =>
        player.Attributes.GetDouble(TharnMatchmakingInfoProvider.WinRateAttr, config.DefaultWinRate.Value);

    private static MatchingConfig ConfigOf(ICatalog catalog, GameMemberPlayer player) =>
        TharnCatalog.Create(catalog).MatchingConfig(GearScoreOf(player), new LeagueRating(RatingOf(player)));

    private static LeagueGroup LeagueOf(TharnCatalog catalog, GameMemberPlayer player) =>
        catalog.Leagues.Groups.GetGroupBy(new LeagueRating(RatingOf(player)));

    private static double GearScoreOf(GameMemberPlayer player) =>
        player.Attributes.GetDouble(TharnMatchmakingInfoProvider.GearScoreAttr, 0);

    private static int RatingOf(GameMemberPlayer player) => player.Attributes.GetInt(TharnMatchmakingInfoProvider.LeagueRating, 0);

    private static T Pick<T>(IReadOnlyList<T> from) => from[Random.Shared.Next(from.Count)];

    /// <summary>One after the other from a shuffled list, so that no two bots of a match share a name.</summary>
    private string PickName()
    {
        var names = _bots.Names;
        return names.Length > 0 ? names[(uint)Interlocked.Increment(ref _namedBots) % names.Length] : "Bot";
    }

    /// <summary>Reading the presets takes long, and they change with the catalog only.</summary>
    private BotGeneratorConfig GetBots(TharnCatalog catalog)
    {
        if (_bots.Version != catalog.Raw.Version || _bots.Config.AllBotDefinitions.Count == 0)
            _bots = new(catalog.Raw.Version, BotGeneratorConfig.Create(catalog).Strip("Bots"));

        return _bots.Config;
    }

    private sealed record BotCast(CatalogVersion Version, BotGeneratorConfig Config)
    {
        public string[] Names { get; } = [.. Config.Names.Distinct().Shuffle()];
    }
}
