using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Engine.Desktop;

/// <summary>The fonts that come with the program, by file name.</summary>
internal static class FontFiles
{
    public const string Standard = "Inter-Medium";
    public const string Bold = "Inter-Bold";

    private static readonly Dictionary<string, byte[]> Fonts = Read();

    /// <summary>An unknown name gets the standard font.</summary>
    public static byte[] Find(string name) => Fonts.TryGetValue(Path.GetFileNameWithoutExtension(name), out var font) ? font : Fonts[Standard];

    /// <summary>
    /// The font package keeps its files one after another in a resource of its assembly: the length of a table, the table (version,
    /// count, then name, place and size of each file), and the files.
    /// </summary>
    private static Dictionary<string, byte[]> Read()
    {
        using var packed = Assembly.GetExecutingAssembly().GetManifestResourceStream("fonts")!;
        using var assembly = new PEReader(packed);
        using var input = new BinaryReader(FindResource(assembly, "!AvaloniaResources"));
        var start = input.ReadInt32() + sizeof(int);
        if (input.ReadInt32() != 2) throw new InvalidDataException("The font package has another form than expected.");
        var table = new (string Name, int At, int Size)[input.ReadInt32()];
        for (var index = 0; index < table.Length; index++) table[index] = (input.ReadString(), input.ReadInt32(), input.ReadInt32());
        var fonts = new Dictionary<string, byte[]>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, at, size) in table)
        {
            if (!name.EndsWith(".ttf", StringComparison.Ordinal)) continue;
            input.BaseStream.Position = start + at;
            fonts.Add(Path.GetFileNameWithoutExtension(name), input.ReadBytes(size));
        }

        return fonts;
    }

    /// <summary>
    /// Reads the assembly without loading it: it refers to others that don't come with it, and whoever looks through all that the process has
    /// loaded, as the backend does, would stumble over them.
    /// </summary>
    private static MemoryStream FindResource(PEReader assembly, string name)
    {
        var metadata = assembly.GetMetadataReader();
        var resource = metadata.ManifestResources.Select(metadata.GetManifestResource).Single(found => metadata.GetString(found.Name) == name);
        var resources = assembly.GetSectionData(assembly.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
        var data = resources.GetReader((int)resource.Offset, resources.Length - (int)resource.Offset);
        return new MemoryStream(data.ReadBytes(data.ReadInt32()));
    }
}
