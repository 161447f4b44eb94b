using Tharn.Common.RuleBook;

namespace Tharn.Net;

public interface IRuleBookHistory
{
    /// <summary>0 while empty.</summary>
    uint LatestVersion { get; }

    TableSet? LatestRuleBook { get; }

    void Put(TableSet ruleBook);

    /// <summary>Null for a version that was never stored.</summary>
    TableSet? Get(uint version);

    void Clear();
}
