using Client.Battle;
using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharnfall.Tests.Road;

/// <summary>One of the two, as the match has him.</summary>
/// <param name="IsAway">He neither fights nor watches who has taken him down.</param>
internal readonly record struct Duellist(uint Avatar, uint Team, string Name, bool IsAway);

/// <summary>
/// One match of two people at whole clients, on a server without bots. The first leads by points, falls once, and takes the second down
/// until he has no life left; unless one of them, or both, stay away.
/// </summary>
internal sealed class Duel : IDisposable
{
    private const int Lives = 2;
    private const int EnoughTokens = 2000;
    private const int Bullet = 1;
    private const int Scratch = 300;

    /// <summary>Ticks after which somebody falls.</summary>
    private const int Strike = 2 * GameState.Hz;

    private static readonly string[] Names = ["Runa", "Nadir"];

    private readonly Seat[] _seats = [new(), new()];
    private readonly int _fighting;
    private int _ticks;
    private int _ticksOfFight;
    private int _falls;
    private GameState? _state;

    /// <param name="fighting">So many of them send in their creatures.</param>
    public Duel(MatchMode mode, int fighting)
    {
        _fighting = fighting;
        for (var index = 0; index < _seats.Length; index++)
        {
            var (seat, name, host) = (_seats[index], Names[index], _seats[0].Player);
            seat.Do(() =>
            {
                seat.Player = new Player(joins: true, options => options with { PlayerName = name }, host);
                seat.Reader = new Hearsay(seat.Player);
                if (host is null) seat.Player.StartServer(mode, bots: 0);
            });
        }
    }

    public IEnumerable<Hearsay> Readers => _seats.Select(static seat => seat.Reader!);

    /// <summary>The server is about to forget the match; both read their results.</summary>
    public bool IsOver => _state?.WorldState.Match[SingletonUtils.EntityId] is { StateId: MatchState.PostCombat } match
        && _state.Time >= match.StateTimeout;

    /// <summary>One tick: both look, and press the space bar now and then.</summary>
    public void Step()
    {
        Assert.True(_ticks++ < 3 * 60 * GameState.Hz, "The match does not end.");
        for (var index = 0; index < _seats.Length; index++)
        {
            var (seat, other) = (_seats[index], _seats[1 - index]);
            var sendsIn = index < _fighting && _ticks % 10 == 0 && seat.Player!.Client.Battle is BattleState.TharnSelect;
            seat.Do(() =>
            {
                seat.Player!.Hold(Key.Space, sendsIn);
                if (_state is not null) seat.Reader!.Read(_state, Find(seat), Find(other));
            });
        }

        if (_state is null)
        {
            if (_seats.Any(static seat => seat.Player!.Client.Model is null)) return;
            _state = _seats[0].Player!.Server.Match.CurrentGameState;
            foreach (var seat in _seats) seat.Avatar = seat.Player!.Client.Model!.ClientId;
            ShortenMatch(_state);
        }

        if (SingletonUtils.MatchInProgress(_state) && _fighting > 0) Fight(_state);
    }

    public void Dispose()
    {
        foreach (var seat in _seats.Reverse()) seat.Dispose();
    }

    /// <summary>Conquest ends by time, and nobody has more lives than it takes to see one of them end.</summary>
    private void ShortenMatch(GameState state)
    {
        var rules = state.RuleBook.Match[SingletonUtils.EntityId]!;
        if (rules.Mode == MatchMode.Conquest) rules.MaxCombatDurationTicks = 40 * GameState.Hz;
        foreach (var seat in _seats)
        {
            var slots = state.WorldState.LifeSpawnDataList[seat.Avatar];
            for (var slot = Lives; slot < (slots?.Count ?? 0); slot++) slots!.CmpAt(slot).LifeCount = 0;
        }
    }

    private void Fight(GameState state)
    {
        var (world, first, second) = (state.WorldState, _seats[0].Avatar, _seats[1].Avatar);
        world.TeamScore[world.TeamRef[first]!.TeamId]!.Score = 0.95f * state.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        foreach (var (_, tokens) in world.AvatarTokens) tokens.TokenCount = EnoughTokens;
        if (world.CTransform[first] is null || world.CTransform[second] is null)
        {
            _ticksOfFight = 0;
            return;
        }

        // The first has just hit when he falls, and comes back where nobody was hit.
        if (++_ticksOfFight == Strike) Hit(first, second, Scratch);
        if (_ticksOfFight == Strike + 1) _falls++;
        if (_ticksOfFight > Strike) Hit(_falls == 1 ? second : first, _falls == 1 ? first : second, Scratch * 20);

        void Hit(uint attacker, uint victim, float damage) => DamageUtils.CreateDamage(state, attacker, victim, damage, Bullet, 0, 1);
    }

    private Duellist Find(Seat seat)
    {
        var world = _state!.WorldState;
        var isAway = !world.Avatar[seat.Avatar]!.TharnInited && seat.Player!.Client.Battle != BattleState.Death;
        return new Duellist(seat.Avatar, world.TeamRef[seat.Avatar]!.TeamId, world.Client[seat.Avatar]!.Name!, isAway);
    }
}
