using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharnfall.Commands;

/// <summary>What many matches on one map say of its balance.</summary>
public sealed class MapTally
{
    private readonly int[] _wins = new int[3];
    private int _open;
    private long _towerTicks;
    private long _ownedTicks;
    private double _points;
    private double _killPoints;
    private double _spare;
    private int _purses;
    private int _cards;
    private int _freeCards;

    public LifeTally Lives { get; } = new();

    public StandTally Stands { get; } = new();

    public int Matches => _wins.Sum();

    public static void WriteHeader(TextWriter output) => output.WriteLine(
        "map        matches  team 1 won  strongest creature       towers owned  open  | points by towers  free cards  tokens left");

    public void Write(TextWriter output, string map)
    {
        var decided = Math.Max(1, _wins[1] + _wins[2]);
        var (name, ratio) = Lives.FindStrongest();
        output.WriteLine(
            $"{map,-10} {Matches,7} {100.0 * _wins[1] / decided,9:0.0} %  {$"{name} {ratio:0.00} of the median",-32} "
            + $"{100.0 * _ownedTicks / Math.Max(1, _towerTicks),3:0} % {100.0 * _open / Math.Max(1, Matches),3:0} %  | "
            + $"{100 * (1 - _killPoints / Math.Max(1, _points)),14:0} % {100.0 * _freeCards / Math.Max(1, _cards),9:0} % "
            + $"{_spare / Math.Max(1, _purses),12:0}");
    }

    public void Add(Watcher match, MatchOutcome outcome)
    {
        _wins[outcome.Winner]++;
        if (match.WasOpen) _open++;
        _towerTicks += match.TowerTicks;
        _ownedTicks += match.OwnedTicks;
        _points += outcome.Score.Sum();
        _killPoints += match.KillPoints;
        _spare += match.TokensLeft;
        _purses += match.Purses;
        _cards += match.Cards;
        _freeCards += match.FreeCards;
        Lives.Add(match.Lives);
        Stands.Add(match.Stands);
    }

    /// <summary>Looks at one match after every tick.</summary>
    public sealed class Watcher(string match)
    {
        private const int Minute = 60;
        private readonly List<float> _leads = [];
        private readonly Dictionary<uint, int> _spawns = [];

        public LifeTally Lives { get; } = new();
        public StandTally Stands { get; } = new(match);
        public long TowerTicks { get; private set; }
        public long OwnedTicks { get; private set; }
        public double KillPoints { get; private set; }
        public double TokensLeft { get; private set; }
        public int Purses { get; private set; }
        public int Cards { get; private set; }
        public int FreeCards { get; private set; }

        /// <summary>Whether the lead with which the last minute began was one that some minute before had gained or lost.</summary>
        public bool WasOpen
        {
            get
            {
                var last = _leads.Count - 1 - Minute;
                if (last < Minute) return true;
                var swing = Enumerable.Range(Minute, last - Minute + 1).Max(second => MathF.Abs(_leads[second] - _leads[second - Minute]));
                return MathF.Abs(_leads[last]) <= swing;
            }
        }

        public void Sample(GameState gs)
        {
            Lives.Sample(gs);
            Stands.Sample(gs);
            var world = gs.WorldState;
            if (!SingletonUtils.MatchInProgress(gs))
            {
                if (SingletonUtils.MatchEnded(gs)) End(gs);
                return;
            }

            foreach (var tower in world.CaptureTower.Values)
            {
                TowerTicks++;
                if (tower.State == CapturePointState.Captured) OwnedTicks++;
            }

            if (gs.Time % GameState.Hz == 0) _leads.Add(CountFor(gs, world.TeamScore.IdAt(0)) - CountFor(gs, world.TeamScore.IdAt(1)));
            foreach (var (id, avatar) in world.Avatar)
            {
                if (world.AvatarTokens[id] is null || _spawns.GetValueOrDefault(id, -1) == avatar.LastSpawnTick) continue;
                _spawns[id] = avatar.LastSpawnTick;
                CountCards(gs, id);
            }
        }

        /// <summary>What the match is about: points, or lives where no others come.</summary>
        private static float CountFor(GameState gs, uint teamId)
        {
            if (gs.WorldState.LifeSpawnDataList.Count == 0) return gs.WorldState.TeamScore[teamId]!.Score;
            var lives = 0;
            foreach (var (id, avatar) in gs.WorldState.Avatar)
            {
                if (gs.WorldState.TeamRef[id]!.TeamId != teamId) continue;
                if (avatar.TharnInited) lives++;
                if (gs.WorldState.LifeSpawnDataList[id] is not { } members) continue;
                foreach (var member in members) lives += member.LifeCount;
            }

            return lives;
        }

        private void CountCards(GameState gs, uint playerId)
        {
            foreach (var (memberId, member) in gs.RuleBook.DropTeamMember)
            {
                if (member.AvatarId != playerId) continue;
                Cards++;
                if (SpawnPriceHelper.ResolveSpawnPrice(member, gs, memberId) == 0) FreeCards++;
            }
        }

        private void End(GameState gs)
        {
            foreach (var tokens in gs.WorldState.AvatarTokens.Values)
            {
                Purses++;
                TokensLeft += tokens.TokenCount;
            }

            foreach (var player in gs.WorldState.AvatarStatistic.Values)
                KillPoints += player.Kills * SingletonUtils.GetScore(gs).TeamScorePerKill;
        }
    }
}
