using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;

namespace ClientGenerator;

/// <summary>
/// Writes a constant for each text that code names. The table of texts holds the names beside the keys, so a new text is one line.
/// </summary>
[Generator(LanguageNames.CSharp)]
public sealed class TextKeysGenerator : IIncrementalGenerator
{
    private const string TableName = "texts.csv";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var tables = context.AdditionalTextsProvider
            .Where(static file => file.Path.EndsWith(TableName, StringComparison.OrdinalIgnoreCase))
            .Select(static (file, cancellation) => WriteKeys(file.GetText(cancellation)));
        context.RegisterSourceOutput(tables, static (output, source) =>
        {
            if (source is not null)
            {
                output.AddSource("LocalizationKeys.g.cs", source);
                return;
            }

            // The compiler goes no further: it would only miss each name that code uses.
            output.ReportDiagnostic(Diagnostic.Create("TEXTS", "Content", TableName + "(1): has no column \"constants\" behind the keys",
                DiagnosticSeverity.Error, DiagnosticSeverity.Error, true, 0, customTags: [WellKnownDiagnosticTags.NotConfigurable]));
        });
    }

    /// <summary>
    /// Null for a table without names. Whatever else is wrong is left to the check of the content, which can tell of it once it is
    /// compiled. What makes no name may also be the second line of a text.
    /// </summary>
    private static string? WriteKeys(SourceText? table)
    {
        // The first two columns never hold a comma, so the texts behind them need no reading here.
        var rows = (table?.Lines ?? Enumerable.Empty<TextLine>())
            .Select(static line => line.ToString().Replace("\"", "").Split(',', ';', '\t')).Where(static cells => cells.Length > 1).ToList();
        if (rows.Count == 0 || rows[0][1] != "constants") return null;
        var names =
            from cells in rows.Skip(1)
            from name in cells[1].Split([' '], StringSplitOptions.RemoveEmptyEntries)
            where SyntaxFacts.IsValidIdentifier(name)
            group cells[0] by name;
        var code = new StringBuilder("namespace Client.Texts;\n\npublic static partial class LocalizationKeys\n{\n");
        foreach (var name in names)
            code.Append("    public const string @").Append(name.Key).Append(" = @\"").Append(name.First()).Append("\";\n");
        return code.Append("}\n").ToString();
    }
}
