using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Sandbox;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Metrics;
using Tharn.Sim.Systems;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Net.Metrics;

/// <summary>What one match is, for its analytics.</summary>
/// <param name="IsLocal">Somebody plays it on their own.</param>
/// <param name="Report">Is given the finished statistics, once.</param>
public sealed record MatchFacts(
    string GameId, string MapId, string Region, MatchMode Mode, bool IsLocal, IServerAnalytics Analytics,
    Action<IEnumerable<IGameMember>, DirezIrorodedGameStatistics> Report);

/// <summary>
/// Counts one match: for the backend, which makes rewards of it, and for analytics, each minute, at each death and at the end. A mistake in
/// the analytics costs an event and never the result.
/// </summary>
public sealed partial class MetaMetricsService : IMetricsService
{
    private const string FinalPeriod = "final";
    private const int FinalPeriodIndex = int.MaxValue;

    private readonly MatchFacts _facts;
    private readonly MetaTeams _teams;
    private readonly TharnPlayerReader _reader;
    private readonly DateTime _matchStart = DateTime.UtcNow;
    private readonly DirezIrorodedGameStatistics _metrics;
    private readonly Dictionary<uint, TowerStatistics> _towers = [];
    private readonly Dictionary<uint, PlayerCache> _players = [];
    private readonly Dictionary<int, GlobalBattleFinish> _globalPeriods = [];
    private readonly Dictionary<int, Dictionary<uint, PlayerBattleFinish>> _playerPeriods = [];
    private readonly Dictionary<string, TharnPlayerSnapshot> _snapshots = [];
    private (int Team1, int Team2)? _botsOnMatchStart;
    private bool _hasFailed;
    private bool _resultsSent;

    public MetaMetricsService(MatchFacts facts, MetaTeams teams, TharnCatalog catalog)
    {
        (_facts, _teams, _reader) = (facts, teams, new TharnPlayerReader(catalog));
        _metrics = new DirezIrorodedGameStatistics { Players = [], SpawnType = MatchEx.ToSpawnType(facts.Mode) };
    }

    public IGameStatistics GameStatistics => _metrics;

    private string Region => string.IsNullOrWhiteSpace(_facts.Region) ? "(unknown)" : _facts.Region;

    private uint Team1 => _teams.Teams[0].EcsId;

    private uint Team2 => _teams.Teams[1].EcsId;

    public void Update(float deltaTime, GameState gameState)
    {
        if (_resultsSent) return;

        // They enter one by one, so that the first tick has seen only one of them.
        _botsOnMatchStart ??= (CountBots(_teams.Teams[0]), CountBots(_teams.Teams[1]));
        if (gameState.WorldState.Match[SingletonUtils.EntityId]!.StateId < MatchState.PostCombat)
        {
            Guard(() => Collect(gameState));
            return;
        }

        _resultsSent = true;
        Guard(() => CollectMatchResult(gameState));
        Guard(() => CollectTowers(gameState));
        Guard(() => CountDeeds(gameState));
        Guard(() => AddTharn(gameState, isMatchComplete: true));
        Guard(() => AddPeriod(FinalPeriodIndex, FinalPeriod, gameState));
        Guard(() => EnrichStatistics(gameState));
        _facts.Report(_teams.Teams.SelectMany(team => team.Members).Select(profile => profile.Member), _metrics);
        Guard(() => ReportBattleFinish(gameState));
    }

    /// <summary>One line for a match that goes on failing is enough.</summary>
    private void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            if (!_hasFailed) Log.Error($"Exception was thrown while collecting metrics {failure}");
            _hasFailed = true;
        }
    }

    private void Collect(GameState gs)
    {
        AddNewPlayers(gs);
        AddTowers(gs);
        var minute = MatchAnalyticsHelper.GetCurrentIntervalIndex(gs) - 1;
        if (minute >= 1 && !_globalPeriods.ContainsKey(minute))
        {
            var period = $"minute_{minute}";
            AddPeriod(minute, period, gs);
            ReportGlobalBattleEvent(minute, period, "server/global_battle_slice", gs);
            ReportPlayerBattleEvent(minute, period, gs);
        }

        CountDeeds(gs);
        AddTharn(gs, isMatchComplete: false);
    }

    private void AddNewPlayers(GameState gs)
    {
        foreach (var (id, client) in gs.WorldState.Client)
        {
            if (_players.ContainsKey(id)) continue;
            var playerId = client.AccountId ?? "";
            var team = gs.WorldState.TeamRef[id]?.TeamId ?? 0;
            var attributes = _teams.FindProfile(playerId)?.Member.Attributes ?? ReadonlyBundle.Empty;
            _players.Add(id, new PlayerCache
            {
                player_id = playerId,
                team_id = team,
                start_ts = DateTime.UtcNow,
                startedGameNumber = attributes.GetInt("__games_started", -1),
                finishedGamesCount = attributes.GetInt("games_count", -1),
                mmVector = attributes.GetDoubleArray("mm_vector", null),
                gearScore = attributes.GetDouble("gearscore", 0),
                mmLeagueRating = attributes.GetInt("mm_league_rating", -1),
            });
            var metrics = gs.AnalyticsMetrics.InsertPlayerMetrics(id);
            if (gs.WorldState.AvatarTokens[id] is { } tokens) metrics.TokensOnJoin = tokens.TokenCount;
            if (metrics.TharnSelectEnterTick == 0 && gs.WorldState.Avatar[id] is { } avatar)
                metrics.TharnSelectEnterTick = avatar.GameJoinTick;
            if (_metrics.Players!.Exists(player => player.PlayerId == playerId)) continue;
            _metrics.Players.Add(new PlayerStatistics
            {
                PlayerId = playerId, Team = FindTeamId(team) ?? "Unknown", BotsCountWhenGameStarted = BotsInLineUp,
            });
        }
    }

    private void AddTowers(GameState gs)
    {
        for (var i = _towers.Count; i < gs.WorldState.CaptureTower.Count; i++)
        {
            var (id, tower) = gs.WorldState.CaptureTower.At(i);
            _towers.Add(id, new TowerStatistics { Id = $"{(char)gs.RuleBook.CaptureTower[tower.RulebookId]!.Tag}" });
            gs.AnalyticsMetrics.InsertTowerMetrics(id);
        }
    }

    /// <summary>Records the lives that have ended. Those of a complete match all have.</summary>
    private void AddTharn(GameState gs, bool isMatchComplete)
    {
        foreach (var (id, client) in gs.WorldState.Client)
        {
            if (gs.AnalyticsMetrics.GetPlayerMetrics(id) is not { TharnType: >= 0 } metrics || !_players.TryGetValue(id, out var player)
                || (!isMatchComplete && gs.WorldState.Dead[id] is null))
            {
                continue;
            }

            player.tharn_spawns++;
            player.token_spent += (int)metrics.TharnTokenPriceOnSpawn;
            var life = CreateLife(id, player, metrics, isMatchComplete, gs);
            player.battle_pvp_custom.Add(life);
            if (!client.IsBotOwner) Guard(() => SendBattlePvpCustom(id, life, gs));
            metrics.Reset();
            player.CountedKills.Clear();
            if (gs.WorldState.AvatarTokens[id] is { } tokens) metrics.TokensOnPrevTharnDeath = tokens.TokenCount;
        }
    }

    private static BattlePvpCustom CreateLife(uint id, PlayerCache player, PlayerMetrics metrics, bool isMatchComplete, GameState gs)
    {
        var avatar = gs.WorldState.Avatar[id]!;
        var member = gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId];
        var lifetime = MatchAnalyticsHelper.ToSeconds(gs.Time - avatar.LastSpawnTick);
        var life = new BattlePvpCustom
        {
            timestamp = DateTime.UtcNow,
            tharn_db_id = member?.TharnDbId ?? 0,
            tharn_slot = (member?.DropTeamSlotIndex ?? -1) + 1,
            spawn_count = player.tharn_spawns,
            reason = PlayerAnalyticsHelper.GetTharnDeathReason(id, isMatchComplete, gs),
            balance = (int)metrics.TokensOnSpawn,
            accumulation = (int)(metrics.TharnTokenPriceOnSpawn + metrics.TokensOnSpawn - metrics.TokensOnPrevTharnDeath),
            cost = (int)metrics.TharnTokenPriceOnSpawn,
            earned = gs.WorldState.AvatarTokens[id] is { } tokens ? (int)(tokens.TokenCount - metrics.TokensOnSpawn) : 0,
            kills = metrics.Kills,
            killed_tharn_count_by_id = new Dictionary<uint, uint>(metrics.KilledTharnCountById),
            kills_beacon = metrics.TowerDestroyed,
            assists = metrics.Assists,
            damage = (int)metrics.DamageToPlayers,
            damage_dot = (int)metrics.DamageOverTime,
            damage_beacon = (int)metrics.DamageToTowers,
            damage_taken = (int)metrics.DamageTaken,
            captures = metrics.CapturedTowers,
            lifetime = lifetime,
            spawn_point = PlayerAnalyticsHelper.GetTharnSpawnPoint(id, gs),
            active_tharns = metrics.AvailableTharnsOnSpawn,
            dropteam = PlayerAnalyticsHelper.GetDropTeam(id, gs),
            team_tharns = MatchAnalyticsHelper.GetTeamTharnAlive(player.team_id, gs),
            enemy_tharns = MatchAnalyticsHelper.GetOtherTeamTharnAlive(player.team_id, gs),
            damage_env = (int)metrics.ReceivedEnvironmentalDamage,
            dps = PerSecond(metrics.DamageWithWeapon),
            dps_small = PerSecond(metrics.DamageToSmall),
            dps_medium = PerSecond(metrics.DamageToMedium),
            dps_large = PerSecond(metrics.DamageToLarge),
            spawn_wait_time = MatchAnalyticsHelper.ToSeconds(metrics.TharnSelectExitTick - metrics.TharnSelectEnterTick),
            hitrate = metrics.ProjectilesFired == 0 ? 0 : (double)metrics.ProjectilesHit / metrics.ProjectilesFired,
            free_tokens = gs.RuleBook.Tokens[SingletonUtils.EntityId] is { EnableCharity: true } ? (int)metrics.CharityTokensOnDeath : null,
            spawn_time = MatchAnalyticsHelper.ToSeconds(metrics.TicksOnSpawn),
            start_hp = metrics.StartHealth,
        };
        if (life.IsDeath)
        {
            var position = gs.WorldState.Dead[id]!.Position;
            (life.death_coords_x, life.death_coords_y, life.death_coords_z) = (position.X, position.Y, position.Z);
            life.death_time = MatchAnalyticsHelper.ToSeconds(gs.Time);
        }

        foreach (var (abilityId, ability) in gs.AnalyticsMetrics.Abilities.Where(ability => ability.Value.AvatarId == id).ToList())
        {
            // Of an ability that was made anew within one life, the last one counts.
            life.Abilities[ability.DbId] = new AbilityUse(
                ability.UseCount, (int)ability.Damage, (int)ability.Heal, MatchAnalyticsHelper.ToSeconds(ability.CoolDownTicks),
                MatchAnalyticsHelper.ToSeconds(ability.ReadyTicks), MatchAnalyticsHelper.ToSeconds(ability.DurationTicks), ability.Targets);
            gs.AnalyticsMetrics.Abilities.Remove(abilityId);
        }

        return life;

        // Whoever died within a second did it all in one.
        int PerSecond(float damage) => (int)(damage / Math.Max(1, lifetime));
    }

    private void CollectMatchResult(GameState gs)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        _metrics.Map = _facts.MapId;
        _metrics.GameDurationInSeconds = MatchAnalyticsHelper.ToSeconds(gs.Time);
        _metrics.WinnerTeam = match.WinnerTeamId == 0 ? "" : FindTeamId(match.WinnerTeamId) ?? "Unknown";
        _metrics.WinnerTeamScores = _metrics.LoseTeamScores = (int)gs.WorldState.TeamScore.CmpAt(0).Score;
        if (match.WinnerTeamId != 0)
        {
            foreach (var (id, team) in gs.WorldState.TeamScore)
            {
                if (id == match.WinnerTeamId) _metrics.WinnerTeamScores = (int)team.Score;
                else _metrics.LoseTeamScores = (int)team.Score;
            }
        }

        _metrics.GameFinishReason = MatchEx.ToGameFinishReason(match.EndReason);
    }

    private void CollectTowers(GameState gs)
    {
        foreach (var (id, metrics) in gs.AnalyticsMetrics.Towers)
        {
            if (!_towers.TryGetValue(id, out var tower)) continue;
            (tower.Team1CapturesCount, tower.Team2CapturesCount) = (metrics.Team0CaptureCount, metrics.Team1CaptureCount);
            tower.TimeUnderTeam1ControlInSeconds = MatchAnalyticsHelper.ToSeconds(metrics.Team0CaptureDurationTicks);
            tower.TimeUnderTeam2ControlInSeconds = MatchAnalyticsHelper.ToSeconds(metrics.Team1CaptureDurationTicks);
        }

        gs.AnalyticsMetrics.Towers.Clear();
    }

    private int BotsInLineUp => _teams.Teams.Sum(CountBots);

    private static int CountBots(MetaTeam team) => team.Members.Count(member => member.IsBotOrigin);

    private (int, int) CountBots(GameState gs) =>
        (MatchAnalyticsHelper.GetTeamBotsCount(Team1, gs), MatchAnalyticsHelper.GetTeamBotsCount(Team2, gs));

    private string? FindTeamId(uint team) => _teams.Teams.FirstOrDefault(known => known.EcsId == team)?.MetaId.Value;

    private TharnPlayerSnapshot GetPlayer(string playerId)
    {
        if (_snapshots.TryGetValue(playerId, out var known)) return known;
        var profile = _teams.FindProfile(playerId)
            ?? throw new InvalidOperationException($"Can't find player in drop team (player_id={playerId})");
        return _snapshots[playerId] = _reader.Read(profile.Member.Snapshot);
    }
}
