using System.Collections.Generic;
using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>What a schema must not say.</summary>
internal static class SchemaRules
{
    public static IReadOnlyList<Diagnostic> Check(IReadOnlyList<Table> tables) => [];
}
