using Engine;
using Tharn.Content;

namespace Tharn.Tests.ContentFiles;

public sealed class CatalogAuditTests
{
    [Fact]
    public void The_game_s_catalog_has_no_mistakes() =>
        Assert.Equal("", string.Join(Environment.NewLine, CatalogAudit.Run(Load(new Dictionary<string, string>()))));

    private static AuthoredCatalog Load(IReadOnlyDictionary<string, string> changes)
    {
        var folder = Path.Combine(FindAbove("content"), "catalog");
        return new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), new FolderSource(folder)).Load<AuthoredCatalog>("catalog.asset");
    }

    private static string FindAbove(string folder)
    {
        var place = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(place!.FullName, folder))) place = place.Parent;
        return Path.Combine(place.FullName, folder);
    }
}
