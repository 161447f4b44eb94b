/*
 * Generates the set's constructor, its array of tables and the nested Pools class. Each table is
 * built on a pool that Pools declares: a list table uses the list pool named after the table, any
 * other the row pool named after the row. The names written in Emit and EmitPools must therefore
 * match.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>The set with its constructor and table walk, and its pools.</summary>
internal sealed class TableSetEmitter : Emitter
{
    /// <summary>Lists, and items of lists, that a pool holds from the start.</summary>
    private const int Prefill = 16;

    public override string Product => "TableSet";

    public override void Emit(TableSet set, CodeWriter code)
    {
        using var type = code.Block($"partial class {set.Name} : EntitySet<{set.Name}, Entity>");
        code.Line("private readonly ITable[] _allTables;");
        code.Line();
        using (code.Block($"public {set.Name}(Pools pools) : base(pools)"))
        {
            foreach (var table in set.Tables)
            {
                var (pool, times) = table.IsList ? (table.Name, 1) : (table.Row.Name, table.Crowding);
                code.Line($"{table.Name} = new(pools.{pool}, {times} * pools.TableCapacity);");
            }

            code.Line("_allTables =");
            code.Line("[");
            // The order is that of set.Tables, the same in which CodecEmitter lists its sections.
            foreach (var table in set.Tables) code.Line($"    {table.Name},");

            code.Line("];");
        }

        code.Line();
        code.Line("public override ReadOnlySpan<ITable> AllTables => _allTables;");
        code.Line();
        EmitPools(set, code);
    }

    private static void EmitPools(TableSet set, CodeWriter code)
    {
        code.Line("/// <summary>What the table sets of one owner draw their rows, lists and handles from. One thread uses it at a time.</summary>");
        using var type = code.Block("public sealed class Pools : EntityPools<Entity>");
        var known = new HashSet<Row>();
        foreach (var table in set.Tables)
        {
            var row = table.Row.Name;
            // A row type in several tables shares one pool, so its field is declared once.
            if (known.Add(table.Row)) code.Line($"public readonly Pool<{row}> {row};");

            if (table.IsList) code.Line($"public readonly ComponentListPool<{row}> {table.Name};");
        }

        code.Line();
        code.Line("/// <param name=\"stock\">Rows for each table that are made at once; the pools grow beyond it on demand.</param>");
        using var constructor = code.Block("public Pools(int stock = 0) : base(stock)");
        foreach (var row in known)
        {
            // For a row in two tables with crowding 1 and 3 this gives "4 * stock", or "16 + 4 *
            // stock" if it is a list item.
            var stock = $"{set.Tables.Where(table => table.Row == row).Sum(table => table.Crowding)} * stock";
            code.Line($"{row.Name} = new({(set.IsListItem(row) ? $"{Prefill} + {stock}" : stock)});");
        }

        // The list pools come last because each takes its row pool as an argument, which must
        // exist by then. A stock of 50 gives 16 + 16, as the division drops the remainder.
        foreach (var table in set.Tables)
        {
            if (table.IsList) code.Line($"{table.Name} = new({table.Row.Name}, {table.Capacity}, {Prefill} + (stock / 3));");
        }
    }
}
