using System.Numerics;
using System.Runtime.InteropServices;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the mines that creatures laid, and blows them up when they are gone.</summary>
public sealed class ExplosiveMineUpdater(IFxEngine fxEngine, IMineFxProvider fxProvider) : IDisposable
{
    private const int None = -1;

    /// <summary>Turns the effects' forward axis up.</summary>
    private static readonly Vector3 UpVectorRotation = new(-90, 0, 0);

    // Rows are used again by other mines, so a mine is known by its owner and its place.
    private readonly Dictionary<(uint Owner, Vector3 Position), Instance> _mines = new(512);
    private readonly List<(uint Owner, Vector3 Position)> _lateRemove = new(512);
    private readonly Dictionary<int, ExplosiveMine?> _fxCache = new(128);
    private TickGate _ticks;

    /// <summary>Loads the mines of every creature that the players have with them.</summary>
    public void Preload(GameState gameState)
    {
        foreach (var (_, member) in gameState.RuleBook.DropTeamMember) FindFx(member.TharnDbId);
    }

    /// <summary>Once for each tick; more calls change nothing.</summary>
    /// <param name="gameState">What is shown.</param>
    /// <param name="clientId">The mines of his side look harmless.</param>
    public void PostUpdate(GameState gameState, uint clientId = 0)
    {
        if (!_ticks.Pass(gameState.Time)) return;
        var owners = gameState.WorldState.MineList;
        for (var index = 0; index < owners.Count; index++)
        {
            var owner = owners.IdAt(index);
            foreach (var mine in owners.ListAt(index))
            {
                ref var shown = ref CollectionsMarshal.GetValueRefOrAddDefault(_mines, (owner, mine.Position), out var isKnown);
                if (!isKnown) shown = Lay(gameState, owner, clientId, mine.Position);
                shown.LastTick = gameState.Time;
            }
        }

        foreach (var (mine, shown) in _mines)
        {
            if (shown.LastTick == gameState.Time) continue;
            Detonate(mine.Position, shown);
            _lateRemove.Add(mine);
        }

        foreach (var mine in _lateRemove) _mines.Remove(mine);
        _lateRemove.Clear();
    }

    /// <summary>The effect engine serves the next match too. What still lies goes without a bang.</summary>
    public void Dispose()
    {
        foreach (var mine in _mines.Values)
        {
            if (mine.Handle != None) fxEngine.KillEffect(mine.Handle);
        }

        _mines.Clear();
    }

    private Instance Lay(GameState gameState, uint owner, uint clientId, Vector3 position)
    {
        // By creature, since a player comes back as another one.
        var fx = FindFx(CreatureContent.TharnDbIdOf(gameState, owner));
        var teams = gameState.WorldState.TeamRef;
        var lying = fx is { OwnMine: not None } && teams[owner]?.TeamId == teams[clientId]?.TeamId ? fx.OwnMine : fx?.Mine ?? None;
        return new Instance
        {
            Handle = lying != None ? fxEngine.SpawnEffect(lying, position, UpVectorRotation) : None,
            Explosion = fx?.Explosion ?? None,
        };
    }

    private ExplosiveMine? FindFx(int tharnId)
    {
        if (!_fxCache.TryGetValue(tharnId, out var fx)) _fxCache.Add(tharnId, fx = fxProvider.GetMine(tharnId));
        return fx;
    }

    private void Detonate(Vector3 position, in Instance mine)
    {
        if (mine.Handle != None) fxEngine.KillEffect(mine.Handle);
        if (mine.Explosion != None) fxEngine.SpawnEffect(mine.Explosion, position, UpVectorRotation);
    }

    private record struct Instance
    {
        public int Handle;
        public int Explosion;
        public int LastTick;
    }
}
