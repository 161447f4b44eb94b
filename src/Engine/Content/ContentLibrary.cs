using System.Text.Json;

namespace Engine;

/// <summary>
/// Reads templates, scenes and data assets from text files and keeps them. A key is a file name in any letter case. Every mistake
/// is a <see cref="ContentProblem"/>; nothing is skipped in silence.
/// </summary>
public sealed class ContentLibrary
{
    public const string TemplateEnding = ".prefab";
    public const string SceneEnding = ".scene";

    /// <summary>Names colours for all other files: "Color": "lime", or "night 60%" for a see-through one.</summary>
    public const string PaletteName = "palette.json";

    private static readonly string[] ResourceEndings = ["", ".asset", TemplateEnding, ".json", ".txt", ".csv", ".mat"];

    private readonly List<IContentSource> _sources = [];
    private readonly Dictionary<string, string> _names = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Entry> _entries = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Func<string, byte[], EngineObject>> _importers = new(StringComparer.Ordinal);
    private Dictionary<string, Color>? _palette;

    public ContentLibrary(TypeCatalog types, params ReadOnlySpan<IContentSource> sources)
    {
        Types = types;
        Import(".txt", static (_, data) => new TextAsset(data));
        Import(".csv", static (_, data) => new TextAsset(data));
        Import(".json", static (_, data) => new TextAsset(data));
        Import(".model", static (_, data) => ModelFile.Read(new MemoryStream(data)));
        // Models that hold a single thing, for whoever needs no more.
        Import(".mesh", static (_, data) => ModelFile.Read(new MemoryStream(data)).Meshes.Values.Single());
        Import(".texture", static (_, data) => ModelFile.Read(new MemoryStream(data)).Textures.Values.Single());
        Import(".nav", static (_, data) => Navigation.NavigationFile.Read(new MemoryStream(data)));
        Import(".wav", static (_, data) => new SoundClip(data));
        // Whoever draws replaces these; for everybody else a picture's size is enough.
        foreach (var ending in (ReadOnlySpan<string>)[".png", ".jpg", ".bmp", ".svg"])
            Import(ending, static (_, data) => Texture.Unread(data));
        foreach (var source in sources) Add(source);
    }

    public TypeCatalog Types { get; }

    public IReadOnlyCollection<string> Keys => _names.Keys;

    public IReadOnlyList<IContentSource> Sources => _sources;

    /// <summary>A process without a window sets this off: fields for pictures and sounds stay empty, and neither has to be there.</summary>
    public bool HasPictures { get; init; } = true;

    /// <summary>Asked for what no source has.</summary>
    public IContentReserve? Reserve { get; set; }

    /// <summary>Adds files; a key that is there already keeps its file.</summary>
    public void Add(IContentSource source)
    {
        _sources.Add(source);
        foreach (var (key, name) in source.Files) _names.TryAdd(key, name);
    }

    /// <summary>Takes a source's files away again, and forgets what they became.</summary>
    public void Remove(IContentSource source)
    {
        if (!_sources.Remove(source)) return;
        foreach (var (key, _) in source.Files)
        {
            _names.Remove(key);
            _entries.Remove(key);
            if (key == PaletteName) _palette = null;
        }

        // Files of the same names may have stood behind them.
        foreach (var (key, name) in _sources.SelectMany(other => other.Files)) _names.TryAdd(key, name);
    }

    /// <summary>Says how files of an ending such as ".png" become assets. The file is read when the asset is first asked for.</summary>
    public void Import(string ending, Func<string, byte[], EngineObject> importer) => _importers[ending] = importer;

    public bool Has(string key) => _names.ContainsKey(key.ToLowerInvariant()) || Reserve?.Has(key.ToLowerInvariant()) == true;

    /// <summary>The file is still in the making, and to load it now would mean to wait for it.</summary>
    public bool IsAwaited(string key) =>
        Reserve is { IsReady: false } reserve && !_names.ContainsKey(key.ToLowerInvariant()) && reserve.Has(key.ToLowerInvariant());

    /// <summary>Throws a <see cref="ContentException"/> with all mistakes of the file and of those that it needs.</summary>
    public T Load<T>(string key) where T : class => (T)Load(key, typeof(T));

    /// <inheritdoc cref="Load{T}"/>
    public object Load(string key, Type type)
    {
        var entry = Open(key);
        var problems = new List<ContentProblem>();
        Collect(entry, problems, []);
        if (problems.Count == 0 && As(entry, type) is { } found) return found;
        if (problems.Count == 0)
            problems.Add(new ContentProblem(entry.Name, 0, "", "", $"holds {Describe(entry)}, not the wanted {type.Name}"));
        throw new ContentException(problems);
    }

    /// <summary>The root templates of a scene, by the scene's name or its file name.</summary>
    public IReadOnlyList<SceneObject> LoadScene(string name)
    {
        var key = name.EndsWith(SceneEnding, StringComparison.OrdinalIgnoreCase) ? name : name + SceneEnding;
        return Load<SceneAsset>(key).Roots;
    }

    /// <summary>
    /// Built-in resources go by a path, usually without an ending, such as "Localization/English". Null where there is none.
    /// </summary>
    public T? LoadResource<T>(string path) where T : class => (T?)LoadResource(path, typeof(T));

    /// <inheritdoc cref="LoadResource{T}"/>
    public object? LoadResource(string path, Type type)
    {
        var name = path[(path.LastIndexOf('/') + 1)..].ToLowerInvariant();
        foreach (var ending in ResourceEndings)
        {
            if (Has(name + ending)) return Load(name + ending, type);
        }

        return null;
    }

    /// <summary>Reads every file and answers all mistakes, names in texts that no file has among them.</summary>
    public IReadOnlyList<ContentProblem> Check()
    {
        var problems = new List<ContentProblem>();
        foreach (var source in _sources)
        {
            if (source is FolderSource folder) problems.AddRange(folder.Problems);
        }

        foreach (var key in _names.Keys.Order(StringComparer.Ordinal))
        {
            var entry = Open(key);
            problems.AddRange(entry.Problems);
            problems.AddRange(entry.LooseNames);
            if (key.EndsWith(".json", StringComparison.Ordinal) && entry.Value is TextAsset text
                && FindSyntaxError(entry.Name, text.Data) is { } mistake)
            {
                problems.Add(mistake);
            }
        }

        return problems;
    }

    /// <summary>Reads every file and answers all scenes, texts and sounds that they name.</summary>
    public IEnumerable<Mention> FindMentions() => _names.Keys.Order(StringComparer.Ordinal).SelectMany(key => Open(key).Mentions);

    /// <summary>The keys of all files that one refers to itself.</summary>
    public IEnumerable<string> FindNeeds(string key) => Open(key).Needs.Select(needed => KeyOf(needed.Name));

    /// <summary>The folders and the name by which people know a file.</summary>
    public string NameOf(string key) => _names[key.ToLowerInvariant()];

    /// <summary>A file as it is; null where no source has it.</summary>
    public byte[]? Read(string key)
    {
        foreach (var source in _sources)
        {
            if (source.Read(key) is { } data) return data;
        }

        return null;
    }

    /// <summary>The colours that content files may name.</summary>
    public IReadOnlyDictionary<string, Color> Palette => _palette ??= ReadPalette();

    /// <summary>What a field of the given type gets for a key; null and a reason where that is impossible.</summary>
    /// <param name="asWhole">The file must be finished: its content is copied, not only referred to.</param>
    internal object? Resolve(string key, Type type, Entry from, out string problem, bool asWhole = false)
    {
        problem = "";
        if (!HasPictures && (type == typeof(Sprite) || type == typeof(SoundClip) || typeof(Texture).IsAssignableFrom(type))) return null;
        if (!Has(key))
        {
            problem = $"there is no file \"{key}\""
                + Spelling.Suggest(key, _names.Values.Select(name => name[(name.LastIndexOf('/') + 1)..]));
            return null;
        }

        var entry = Open(key);
        from.Needs.Add(entry);
        if (entry.IsBusy && (asWhole || entry.Value is null))
        {
            problem = $"\"{key}\" needs this file in turn";
            return null;
        }

        var found = As(entry, type);
        // A broken file has told its own mistakes already.
        if (found is null && entry.Problems.Count == 0) problem = $"\"{key}\" holds {Describe(entry)}, not the wanted {type.Name}";
        return found;
    }

    internal bool LooksLikeAssetName(string text)
    {
        var dot = text.LastIndexOf('.');
        if (dot <= 0 || text.AsSpan().IndexOfAny(' ', '/', '\n') >= 0) return false;
        return text.AsSpan(dot) is TemplateEnding or SceneEnding or ".asset" or ".mat" or ".nav" or ".model";
    }

    internal static string KeyOf(string name) => name[(name.LastIndexOf('/') + 1)..].ToLowerInvariant();

    private static object? As(Entry entry, Type type)
    {
        if (entry.Value is null) return null;
        if (type.IsInstanceOfType(entry.Value)) return entry.Value;
        // A picture file serves as a sprite of its own size.
        if (type == typeof(Sprite) && entry.Value is Texture picture) return entry.Picture ??= new Sprite(picture);
        return entry.Value is SceneObject template ? template.GetComponent(type) : null;
    }

    private static string Describe(Entry entry) => entry.Value switch
    {
        SceneObject template =>
            $"a template without it ({string.Join(", ", template.Components.ToArray().Select(part => part.GetType().Name))})",
        { } value => $"a {value.GetType().Name}",
        null => "nothing",
    };

    private static ContentProblem Describe(string file, JsonException mistake) =>
        new(file, (int)(mistake.LineNumber ?? -1) + 1, "", "", mistake.Message.Split(" LineNumber:")[0].Split(" Path:")[0]);

    private static ContentProblem? FindSyntaxError(string file, byte[] text)
    {
        try
        {
            ContentNode.Parse(text);
            return null;
        }
        catch (JsonException mistake)
        {
            return Describe(file, mistake);
        }
    }

    private static void Collect(Entry entry, List<ContentProblem> problems, HashSet<Entry> seen)
    {
        if (!seen.Add(entry)) return;
        problems.AddRange(entry.Problems);
        foreach (var needed in entry.Needs) Collect(needed, problems, seen);
    }

    private Dictionary<string, Color> ReadPalette()
    {
        var colors = new Dictionary<string, Color>(StringComparer.Ordinal);
        if (!Has(PaletteName) || Open(PaletteName).Value is not TextAsset text || FindSyntaxError(PaletteName, text.Data) is not null)
            return colors;
        foreach (var (name, value) in ContentNode.Parse(text.Data).Members)
        {
            if (ValueForms.ReadColor(value) is { } color) colors[name] = color;
        }

        return colors;
    }

    private Entry Open(string name)
    {
        var key = name.ToLowerInvariant();
        if (!_names.ContainsKey(key) && Reserve?.Has(key) == true) Reserve.Bring(key);
        if (_entries.TryGetValue(key, out var entry)) return entry;
        entry = new Entry(_names.GetValueOrDefault(key, name));
        _entries.Add(key, entry);
        if (Read(key) is not { } data)
        {
            entry.Problems.Add(new ContentProblem(entry.Name, 0, "", "", "there is no such file"));
            _entries.Remove(key);
            return entry;
        }

        entry.IsBusy = true;
        try
        {
            var ending = Path.GetExtension(key);
            if (_importers.TryGetValue(ending, out var importer))
            {
                entry.Value = importer(key, data);
                if (entry.Value.Name.Length == 0) entry.Value.Name = key;
            }
            else if (ending is TemplateEnding or SceneEnding or ".asset" or ".mat")
            {
                new ContentReader(this, entry, key).ReadFile(ContentNode.Parse(data));
            }
        }
        catch (JsonException mistake)
        {
            entry.Problems.Add(Describe(entry.Name, mistake));
        }
        catch (Exception mistake) when (mistake is IOException or FormatException or InvalidDataException)
        {
            entry.Problems.Add(new ContentProblem(entry.Name, 0, "", "", mistake.Message));
        }

        entry.IsBusy = false;
        return entry;
    }

    /// <summary>One file: what it became, its mistakes, and the files that it refers to.</summary>
    internal sealed class Entry(string name)
    {
        public string Name => name;

        public EngineObject? Value { get; set; }

        public Sprite? Picture { get; set; }

        public bool IsBusy { get; set; }

        public List<ContentProblem> Problems { get; } = [];

        /// <summary>Names in text fields that are looked up only at run time.</summary>
        public List<ContentProblem> LooseNames { get; } = [];

        public List<Mention> Mentions { get; } = [];

        public HashSet<Entry> Needs { get; } = [];
    }
}

/// <summary>A text or table that the program reads itself.</summary>
public sealed class TextAsset(byte[] data) : Asset
{
    public byte[] Data => data;

    public string Text => System.Text.Encoding.UTF8.GetString(data);
}

/// <summary>The root templates of a scene file.</summary>
public sealed class SceneAsset : Asset
{
    public List<SceneObject> Roots { get; } = [];
}
