using Nexarch.Domain.Model.Catalogs;
using Nexarch.Serialization;

namespace Tharn.Content;

/// <summary>
/// The parts of a catalog as files, in the bytes that backends store and send: for a backend that runs without the authored files.
/// </summary>
public static class CatalogFiles
{
    private const string Ending = ".catalog";

    /// <summary>Leaves exactly these parts in the folder; answers how many were new or have changed.</summary>
    public static int Write(IReadOnlyDictionary<CatalogPartId, ICatalogData> parts, string folder)
    {
        Directory.CreateDirectory(folder);
        var left = Directory.EnumerateFiles(folder, "*" + Ending).ToHashSet();
        var changed = 0;
        foreach (var (id, part) in parts)
        {
            var path = Path.Combine(folder, id.Value + Ending);
            var bytes = Serializer.CatalogToBytes(part);
            if (left.Remove(path) && bytes.AsSpan().SequenceEqual(File.ReadAllBytes(path))) continue;
            File.WriteAllBytes(path, bytes);
            changed++;
        }

        foreach (var path in left) File.Delete(path);
        return changed;
    }

    public static IReadOnlyDictionary<CatalogPartId, ICatalogData> Read(string folder) =>
        Directory.EnumerateFiles(folder, "*" + Ending).Order().ToDictionary(
            path => CatalogPartId.ValueOf(Path.GetFileNameWithoutExtension(path)),
            path => Serializer.CatalogFromBytes(File.ReadAllBytes(path)));
}
