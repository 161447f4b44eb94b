using Engine;
using Nexarch.Domain.Model.Catalogs;
using Session.Models;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Content;
using Tharn.Meta;

namespace Tharnfall.Audit;

/// <summary>Finds settings of the catalog that nothing reads: whoever changes one would wait for its effect in vain.</summary>
internal static class SettingAudit
{
    /// <summary>The number of a build follows, which the catalog of another day names.</summary>
    private const string OfOneBuild = "obsolete_version_android/";

    public static IEnumerable<ContentProblem> Run(ContentLibrary library, CompiledCatalog compiled)
    {
        var catalog = compiled.ToCatalog();
        var settings = new HeardSettings(catalog.Settings);
        var heard = new Catalog(catalog.Version, catalog.With(settings), catalog.Parts);
        var parsed = TharnCatalog.CreateWithValidation(heard, validateOfferConditions: false);
        // Read when the first player comes.
        if (parsed.IsSuccess) Settings.ValidateInitialTharns(settings, parsed.Value.Tharns);

        // Most that is read later has its whole name in the code. These names are put together.
        var match = new GameContent(library).GamePlaySettings;
        match.CopyTo(new GamePlay(), settings);
        foreach (var mode in Enum.GetValues<MatchMode>()) match.CopyTo(new Score(), mode, settings);

        var texts = library.Types.Assemblies.Append(typeof(TharnCatalog).Assembly).Append(typeof(IMetaData).Assembly)
            .SelectMany(CodeAudit.FindTexts).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return
            from setting in catalog.Settings
            let name = setting.Key.Value
            where !settings.Heard.Contains(setting.Key) && !texts.Contains(name)
                && !name.StartsWith(OfOneBuild, StringComparison.OrdinalIgnoreCase)
            select compiled.Locate(new(name, "no rule reads this setting" + Spelling.Suggest(name, texts), Settings.ErrorLocation));
    }
}
