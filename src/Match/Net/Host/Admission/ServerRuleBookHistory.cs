using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>Every version of a match's rule book, so that each client is sent only what it lacks.</summary>
public sealed class ServerRuleBookHistory(TableSet.Pools pools) : IRuleBookHistory
{
    private readonly List<TableSet> _history = [];

    public uint LatestVersion { get; private set; }

    public TableSet? LatestRuleBook => _history.Count > 0 ? _history[^1] : null;

    /// <summary>Raises the version of the live rule book and keeps a copy.</summary>
    public void Put(TableSet ruleBook)
    {
        LatestVersion = ++ruleBook.Version[SingletonUtils.EntityId]!.Version;
        var copy = new TableSet(pools);
        copy.Copy(ruleBook);
        _history.Add(copy);
    }

    public TableSet? Get(uint version) => version - 1 < (uint)_history.Count ? _history[(int)version - 1] : null;

    public void Clear()
    {
        foreach (var copy in _history) copy.Clear();
        _history.Clear();
        LatestVersion = 0;
    }
}
