/*
 * Feeds small schemas to the table set generator and checks which rule each one breaks. A case
 * supplies a field, and if needed a mark on the row or another table, which are put into one
 * source text. The generator runs over it in memory, and its diagnostics and generated trees are
 * compared with the expectation.
 */
using Common.Schema;
using MatchGenerator;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Tharn.Tests.Common;

public class SchemaRulesTests
{
    /// <summary>
    /// The runtime lists its assemblies in one string. The trial source needs the basic types and
    /// vectors from there, plus the assembly that declares the schema attributes.
    /// </summary>
    private static readonly IReadOnlyList<MetadataReference> _references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(path => Path.GetFileName(path) is "System.Runtime.dll" or "System.Private.CoreLib.dll" or "System.Numerics.Vectors.dll")
            .Append(typeof(Live).Assembly.Location)
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];

    /// <summary>
    /// Cases work in pairs. Side has three values, so two bits pass and one bit, enough for two
    /// values, gives MATCH002. Tick with three bits passes in a Table but not in a MultiTable
    /// without a capacity. Tick without a width fails in a sent table and passes in one that isn't
    /// sent.
    /// </summary>
    [Theory]
    [InlineData("[Live(3)] public int Tick;", "")]
    [InlineData("[Live] public int Tick;", "MATCH001")]
    [InlineData("[Once] public Side Side;", "MATCH001")]
    [InlineData("[Live(2)] public Side Side;", "")]
    [InlineData("[Live(1)] public Side Side;", "MATCH002")]
    [InlineData("[Live(4, Scale = 10)] public int Tick;", "MATCH003")]
    [InlineData("[Live(4)] public float Height;", "MATCH004")]
    [InlineData("[Live(Ref)] public int Owner;", "MATCH005")]
    [InlineData("[Once] public object Body;", "MATCH008")]
    [InlineData("[Once(3)] public int Tick;", "MATCH007", "[ChangeBits]")]
    [InlineData("[Live(3)] public int Tick;", "MATCH006", "", "[Sent] public MultiTable<Row> Rows;")]
    [InlineData("[Live] public int Tick;", "", "", "public Table<Row> Rows;")]
    public void ASchemaThatCannotTravelDoesNotBuild(
        string field, string expected, string rowMark = "", string table = "[Sent] public Table<Row> Rows;")
    {
        var source = $$"""
            using Common.ECS;
            using Common.Schema;
            using static Common.Schema.Wire;
            namespace Trial;
            public enum Side { None, Left, Right }
            {{rowMark}} public sealed partial class Row { {{field}} }
            [Tables] public sealed partial class TableSet { {{table}} }
            """;
        var compilation = CSharpCompilation.Create("Trial", [CSharpSyntaxTree.ParseText(source)], _references);

        var result = CSharpGeneratorDriver.Create(new TableSetGenerator()).RunGenerators(compilation).GetRunResult();

        // These are the generator's own diagnostics, not the compiler's, so errors in the trial
        // source itself wouldn't show here.
        Assert.Equal(expected, string.Join(' ', result.Diagnostics.Select(diagnostic => diagnostic.Id)));
        // A schema that breaks a rule must yield no code at all.
        Assert.Equal(expected == "", result.GeneratedTrees.Length > 0);
    }
}
