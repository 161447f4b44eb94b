using Tharn.Sim;

namespace Tharnfall.Commands;

/// <summary>Counts what each kind of creature does in a life, over many matches: who stands out there needs other numbers.</summary>
public sealed class LifeTally
{
    private readonly Dictionary<string, Lives> _kinds = [];
    private readonly Dictionary<uint, (int SpawnTick, float Damage)> _players = [];

    /// <summary>Call it after every tick of one match.</summary>
    public void Sample(GameState gs)
    {
        foreach (var (id, avatar) in gs.WorldState.Avatar)
        {
            if (gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]?.TharnBalancePrefix is not { } kind) continue;
            var damage = gs.WorldState.AvatarStatisticVolatile[id]?.DamageToPlayersExact ?? 0;
            var before = _players.GetValueOrDefault(id, (-1, 0));
            if (!_kinds.TryGetValue(kind, out var lives)) _kinds.Add(kind, lives = new Lives());
            if (gs.WorldState.CTransform[id] is not null)
            {
                lives.Ticks++;
                if (avatar.LastSpawnTick != before.SpawnTick) lives.Count++;
                before.SpawnTick = avatar.LastSpawnTick;
            }

            lives.Damage += damage - before.Damage;
            _players[id] = (before.SpawnTick, damage);
        }
    }

    public void Add(LifeTally other)
    {
        foreach (var (kind, more) in other._kinds)
        {
            if (!_kinds.TryGetValue(kind, out var lives)) _kinds.Add(kind, lives = new Lives());
            (lives.Count, lives.Ticks, lives.Damage) = (lives.Count + more.Count, lives.Ticks + more.Ticks, lives.Damage + more.Damage);
        }
    }

    /// <summary>Who does the most damage in a life, and how that compares with the creature in the middle.</summary>
    public (string Name, double Ratio) FindStrongest() => Rank().Select(row => (row.Name, row.Ratio)).FirstOrDefault(("nobody", 0));

    public void Write(TextWriter output)
    {
        output.WriteLine("  creature        lives  seconds  damage for a life");
        foreach (var (name, lives, damage, ratio) in Rank())
            output.WriteLine($"  {name,-14} {lives.Count,6} {lives.Ticks / (double)GameState.Hz / lives.Count,8:0} {damage,8:0}  {ratio:0.00} of the median");
    }

    private IEnumerable<(string Name, Lives Lives, double Damage, double Ratio)> Rank()
    {
        var rows = _kinds.Where(kind => kind.Value.Count > 0)
            .Select(kind => (Name: kind.Key, Lives: kind.Value, Damage: kind.Value.Damage / kind.Value.Count))
            .OrderByDescending(row => row.Damage).ToArray();
        return rows.Select(row => (row.Name, row.Lives, row.Damage, row.Damage / rows[rows.Length / 2].Damage));
    }

    private sealed class Lives
    {
        public int Count;
        public long Ticks;
        public double Damage;
    }
}
