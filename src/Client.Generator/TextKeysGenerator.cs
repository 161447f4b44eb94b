using System;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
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
        context.RegisterSourceOutput(tables, static (output, source) => output.AddSource("LocalizationKeys.g.cs", source));
    }

    private static string WriteKeys(SourceText? table)
    {
        var code = new StringBuilder("namespace Client.Texts;\n\npublic static partial class LocalizationKeys\n{\n");
        // The first two columns never hold a comma, so the texts behind them need no reading here.
        foreach (var cells in (table?.Lines ?? Enumerable.Empty<TextLine>()).Skip(1).Select(static line => line.ToString().Split(',')))
        {
            if (cells.Length < 2) continue;
            foreach (var name in cells[1].Split([' '], StringSplitOptions.RemoveEmptyEntries))
                code.Append("    public const string ").Append(name).Append(" = \"").Append(cells[0]).Append("\";\n");
        }

        return code.Append("}\n").ToString();
    }
}
