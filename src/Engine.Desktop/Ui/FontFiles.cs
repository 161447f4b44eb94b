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
    public static byte[] Find(string name) =>
        Fonts.TryGetValue(Path.GetFileNameWithoutExtension(name), out var font) ? font : Fonts[Standard];

    /// <summary>
    /// The font package keeps its files one after another in a resource of its assembly: the length of a table, the table (version,
    /// count, then name, place and size of each file), and the files.
    /// </summary>
    private static Dictionary<string, byte[]> Read()
    {
        using var input = new BinaryReader(new MemoryStream(ReadResource()));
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

    /// <summary>The assembly is only read: whoever looks through all that are loaded would stumble over what this one refers to.</summary>
    private static byte[] ReadResource()
    {
        using var assembly = new PEReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("fonts")!);
        var metadata = assembly.GetMetadataReader();
        var resource = metadata.ManifestResources.Select(metadata.GetManifestResource)
            .First(resource => metadata.StringComparer.Equals(resource.Name, "!AvaloniaResources"));
        var data = assembly.GetSectionData(assembly.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress).GetReader();
        data.Offset = (int)resource.Offset;
        return data.ReadBytes(data.ReadInt32());
    }
}
