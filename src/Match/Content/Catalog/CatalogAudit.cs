using Engine;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Meta;

namespace Tharn.Content;

/// <summary>Finds all mistakes of an authored catalog at once, each with its file and line.</summary>
public static class CatalogAudit
{
    public static IReadOnlyList<ContentProblem> Run(AuthoredCatalog authored)
    {
        var compiled = authored.Compile();
        var raw = Catalog.FromParts(compiled.Parts.Select(part =>
            new CatalogPart(part.Key, CatalogVersion.ValueOf(authored.Version), part.Value, deleted: false)));
        var parsed = TharnCatalog.CreateWithValidation(raw, validateOfferConditions: true);
        return [.. compiled.Problems.Concat((parsed.IsSuccess ? PlayCheck.FindMistakes(parsed.Value) : parsed.Errors).Select(compiled.Locate)).Distinct()];
    }
}
