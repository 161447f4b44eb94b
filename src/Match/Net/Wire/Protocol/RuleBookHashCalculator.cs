using Tharn.Common.RuleBook;

namespace Tharn.Net;

/// <summary>
/// A check value for a rule book, over the entities of tables that every client gets. It differs where client and server disagree about
/// the order or the coding of tables.
/// </summary>
public static class RuleBookHashCalculator
{
    private const uint Factor = 3559;

    public static uint Calculate(TableSet ruleBook) =>
        GetTableHash(ruleBook.Map) ^ GetTableHash(ruleBook.Match) ^ GetTableHash(ruleBook.Score) ^ GetTableHash(ruleBook.Tokens)
        ^ GetTableHash(ruleBook.GamePlay) ^ GetTableHash(ruleBook.SpawnArea) ^ GetTableHash(ruleBook.SpawnPoint)
        ^ GetTableHash(ruleBook.CaptureTower);

    public static uint GetTableHash(ITable table)
    {
        var hash = 1u;
        foreach (var id in table.Ids) hash = unchecked(hash * id * Factor);
        return hash;
    }
}
