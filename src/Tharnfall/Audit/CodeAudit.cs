using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Engine;

namespace Tharnfall.Audit;

/// <summary>Finds templates that code names and nobody has written, or that have another name by now.</summary>
internal static class CodeAudit
{
    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from assembly in library.Types.Assemblies
        from text in FindTexts(assembly).Distinct()
        where text.Length > ContentLibrary.TemplateEnding.Length && text.EndsWith(ContentLibrary.TemplateEnding, StringComparison.Ordinal)
        where !text.Contains(' ') && !library.Has(text)
        select new ContentProblem(text, 0, "", "", $"there is no such file, which {assembly.GetName().Name} needs");

    /// <summary>All that stands between quotes in its code.</summary>
    public static IEnumerable<string> FindTexts(Assembly assembly)
    {
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var reader = file.GetMetadataReader();
        for (var at = reader.GetNextHandle(MetadataTokens.UserStringHandle(0)); !at.IsNil; at = reader.GetNextHandle(at))
            yield return reader.GetUserString(at);
    }
}
