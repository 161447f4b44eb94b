using Tharn.Sim;

namespace Tharn.Server;

/// <summary>
/// The pools of ended matches, for those to come. What lay there unused for a while is given up, so that a quiet night frees memory.
/// </summary>
public sealed class SparePools
{
    private const double PatienceS = 600;

    private readonly Stack<GameState.GameStatePools> _pools = new();

    /// <summary>So many were never needed since the last look.</summary>
    private int _unused;
    private double _nextLook;

    public int Count => _pools.Count;

    public GameState.GameStatePools Get()
    {
        var pools = _pools.TryPop(out var spare) ? spare : new GameState.GameStatePools();
        _unused = Math.Min(_unused, _pools.Count);
        return pools;
    }

    public void Return(GameState.GameStatePools pools) => _pools.Push(pools);

    public void Update(double now)
    {
        if (now < _nextLook) return;
        _nextLook = now + PatienceS;
        for (; _unused > 0; _unused--) _pools.Pop();
        _unused = _pools.Count;
    }
}
