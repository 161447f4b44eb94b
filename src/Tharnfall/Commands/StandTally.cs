using System.Numerics;
using Engine;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharnfall.Commands;

/// <summary>Finds bots that walk and get nowhere: players take that for a game that hangs.</summary>
/// <param name="match">Named beside each place, so that one can play it again.</param>
public sealed class StandTally(string match = "")
{
    /// <summary>Longer than anybody needs to turn around.</summary>
    private const int LongestTicks = 3 * GameState.Hz;

    private const float LeastWay = 1;

    private readonly Dictionary<uint, (Vector3 Place, int Tick)> _players = [];
    private readonly List<Stand> _stands = [];

    public int Count => _stands.Count;

    /// <summary>Call it after every tick of one match.</summary>
    public void Sample(GameState gs)
    {
        var world = gs.WorldState;
        foreach (var id in world.Avatar.Ids)
        {
            var isWalking = world.Input[id] is { } input && input.MoveDirection != Vector2.Zero && SingletonUtils.MatchInProgress(gs)
                && world.EffectModifiers[id] is not { Root: true };
            if (!isWalking || world.CTransform[id] is not { } body)
            {
                End(id, gs.Time);
            }
            else if (!_players.TryGetValue(id, out var from)
                || Vectors.HorizontalDistanceSquared(from.Place, body.Position) > LeastWay * LeastWay)
            {
                End(id, gs.Time);
                _players[id] = (body.Position, gs.Time);
            }
        }
    }

    public void Add(StandTally other) => _stands.AddRange(other._stands);

    public void Write(TextWriter output)
    {
        output.WriteLine("  a bot stood still while it walked, for seconds at");
        foreach (var (place, ticks, name) in _stands.OrderByDescending(static stand => stand.Ticks).Take(10))
            output.WriteLine($"  {ticks / (double)GameState.Hz,6:0.0}  {place.X:0.0}, {place.Y:0.0}, {place.Z:0.0} in {name}");
    }

    private void End(uint id, int time)
    {
        if (_players.Remove(id, out var from) && time - from.Tick > LongestTicks)
            _stands.Add(new Stand(from.Place, time - from.Tick, match));
    }

    private readonly record struct Stand(Vector3 Place, int Ticks, string Match);
}
