/*
 * Guards the wire format of the world state and the rule book. One test compares counts taken from
 * the schema by reflection, the other prints each sent table with the coding of its fields and
 * checks the text against an approved file. Print builds that text table by table, and Coding
 * describes a single field. The counts also notice tables and fields that aren't sent, which the
 * printed layout leaves out.
 */
using System.Text;
using Common.Schema;
using RuleBook = Tharn.Common.RuleBook;
using WorldState = Tharn.Common.WorldState;

namespace Tharn.Tests.Common;

public class SchemaTests(ITestOutputHelper output)
{
    /// <summary>Old and new programs talk to each other only while these hold.</summary>
    [Theory]
    [InlineData(typeof(WorldState.TableSet), "100 74 17 26", "90 320 156", "47 15 12", "96 47")]
    [InlineData(typeof(RuleBook.TableSet), "101 73 13 35", "97 417 98", "15 52 6", "67 22")]
    public void TheSchemaHoldsAsMuchAsItShould(Type set, string tableCounts, string rowCounts, string formCounts, string keptBack)
    {
        var tables = SchemaReflection.TablesOf(set);
        var sent = tables.Where(table => table.IsSent).ToList();
        // Tables may share a row type, so its fields are counted once: the world state has 100
        // tables but 90 row types.
        var rows = tables.DistinctBy(table => table.Row).SelectMany(table => table.Fields).ToList();
        // The length check leaves out the method called just Repack and counts those with a longer
        // name.
        var repacked = set.GetMethods().Count(method => method.Name.Length > 6 && method.Name.StartsWith("Repack"));
        // Counted per table, unlike the rows above, so the unsent fields of a shared row type
        // count once for each sent table that uses it.
        var kept = sent.Select(table => table.Fields.Count(field => field.Wire is null)).Where(count => count > 0).ToList();

        Assert.Equal(tableCounts, $"{tables.Count} {sent.Count} {sent.Count(table => table.Personalizer is not null)} {repacked}");
        Assert.Equal(rowCounts, $"{tables.DistinctBy(table => table.Row).Count()} {rows.Count} {rows.Count(field => field.Wire is Live)}");
        // The three forms add up to the sent tables, as in 47 + 15 + 12 = 74.
        Assert.Equal(formCounts,
            string.Join(' ', new[] { "update", "add-delete", "list" }.Select(form => sent.Count(table => table.Form == form))));
        Assert.Equal(keptBack, $"{kept.Sum()} {kept.Count}");
    }

    /// <summary>A changed width, order or form shows in the review of the approved file.</summary>
    [Fact]
    public void TheWireLayoutIsTheApprovedOne()
    {
        Approved.Check("WireLayout.txt", Print(typeof(WorldState.TableSet)) + Print(typeof(RuleBook.TableSet)), output);
    }

    private static string Print(Type set)
    {
        var text = new StringBuilder();
        text.Append(set.Namespace).Append('\n');
        foreach (var table in SchemaReflection.TablesOf(set).Where(table => table.IsSent))
        {
            text.Append($"\n{table.Name}: {table.Row.Name}, {table.Form}");
            text.Append(table.IsList ? $", capacity {table.Capacity}" : "");
            text.Append(table.Row.IsDefined(typeof(ChangeBits), false) ? ", change bits" : "");
            text.Append(table.Personalizer is { } personalizer ? $", {personalizer}" : "").Append('\n');
            // Fields come in the order reflection gives them, so moving one in the row class can
            // change the text.
            foreach (var field in table.Fields.Where(field => field.Wire is not null))
                text.Append($"    {field.Name,-36}{(field.Wire is Live ? "live" : "once")}  {Coding(field)}\n");
        }

        return text.Append('\n').ToString();
    }

    /// <summary>
    /// Builds the text from the parts that aren't zero. A Vector3 with 12 bits, scale 100 and
    /// offset 20 gives "3 x 12 bits, from -20 in steps of 1/100". Without a width the type's name
    /// stands in.
    /// </summary>
    private static string Coding(SchemaReflection.RowField field)
    {
        var wire = field.Wire!;
        var components = field.Type.Name is "Vector2" or "Vector3" && wire.Bits > 0 ? $"{field.Type.Name[^1]} x " : "";
        var coding = components + (wire.Bits == Wire.Ref ? "entity" : wire.Bits == 0 ? field.Type.Name : $"{wire.Bits} bits");
        coding += wire.SnapshotBits != 0 ? $" ({wire.SnapshotBits} in snapshots)" : "";
        // Subtracting from zero prints a zero offset as 0, where negating a floating-point zero
        // would print -0.
        coding += wire.Scale != 0 ? $", from {0 - wire.Offset} in steps of 1/{wire.Scale}" : "";
        coding += wire.Bias != 0 ? $", value + {wire.Bias}" : "";
        return coding + (wire.Optional ? ", optional" : "");
    }
}
