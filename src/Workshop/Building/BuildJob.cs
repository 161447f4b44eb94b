using System.Security.Cryptography;
using Engine;

namespace Workshop;

/// <summary>
/// One description on its way to files, which may be written side by side. Notes which texts were read and which files were written, so
/// that the next build knows what depends on what.
/// </summary>
internal sealed class BuildJob(ContentBuilder builder, string folder, string name)
{
    private readonly Dictionary<string, string> _sources = [];
    private readonly List<string> _files = [];

    public string Name => name;

    public ContentBuilder Builder => builder;

    public IReadOnlyDictionary<string, string> Sources => _sources;

    public IReadOnlyList<string> Files => _files;

    /// <summary>This job's own description.</summary>
    public T Describe<T>() => Describe<T>(folder, name);

    /// <summary>Another description that this one needs: when it changes, this one is built anew too.</summary>
    public T Describe<T>(string otherFolder, string otherName)
    {
        var path = $"{otherFolder}/{otherName}.json";
        var file = Path.Combine(builder.ContentFolder, path);
        var text = File.Exists(file) ? File.ReadAllText(file) : throw new DescriptionException($"There is no {path}.");
        lock (_sources) _sources[path] = Mark(text);
        return Description.Parse<T>(text, path);
    }

    public void Write(string file, Action<Stream> write)
    {
        // Under another name first, so that nobody ever reads half a file.
        var target = Path.Combine(builder.CacheFolder, file);
        var draft = Path.Combine(builder.CacheFolder, $".{file}.{Environment.ProcessId}");
        using (var stream = File.Create(draft)) write(stream);
        StoredFile.PutInPlace(draft, target);
        lock (_files) _files.Add(file);
    }

    public void Write(string file, Model model) => Write(file, stream => ModelFile.Write(stream, model));

    public void Write(string file, Mesh mesh)
    {
        var model = new Model();
        model.Meshes.Add("Mesh", mesh);
        Write(file, model);
    }

    public void Write(string file, Texture picture) => Write(file, stream => PngFile.Write(stream, picture));

    public void Write(string file, TemplatePart template) => Write(file, template.Write);

    public static string Mark(string text) =>
        Convert.ToHexStringLower(SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(text)).AsSpan(0, 8));
}
