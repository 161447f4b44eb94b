using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>
/// The rule books that a client got, by version: deltas build on them. The network thread owns it; any thread may read the latest.
/// </summary>
public sealed class ClientRuleBookHistory : IRuleBookHistory
{
    private readonly Dictionary<uint, TableSet> _history = [];
    private volatile uint _latestVersion;
    private volatile TableSet? _latestRuleBook;

    public uint LatestVersion => _latestVersion;

    public TableSet? LatestRuleBook => _latestRuleBook;

    public void Put(TableSet ruleBook)
    {
        var version = (uint)RuleBookUtils.GetVersion(ruleBook);
        _history[version] = ruleBook;
        if (version <= _latestVersion) return;
        _latestVersion = version;
        _latestRuleBook = ruleBook;
    }

    public TableSet? Get(uint version) => _history.GetValueOrDefault(version);

    public void Clear()
    {
        foreach (var ruleBook in _history.Values) ruleBook.Clear();
        _history.Clear();
        _latestVersion = 0;
        _latestRuleBook = null;
    }
}
