using System.Diagnostics;
using Engine;
using Engine.Desktop;
using Workshop;

namespace Tharnfall.Play;

/// <summary>
/// Arenas, creatures and their things that nobody meets in his first matches. At a first start they grow in a process of their own, while
/// the player plays already. Until then their pictures are blank, and whoever asks for more of them waits.
/// </summary>
internal sealed class LaterContent : IContentReserve, Engine.IContentSource, IDisposable
{
    /// <summary>Databases refer to these, so they have to be there from the beginning.</summary>
    private static readonly (string Folder, string[] Endings)[] Kinds =
        [("arenas", ["_view.png"]), ("creatures", ["_icon.png", "_card.png", "_photo.png"])];

    private readonly ContentLibrary _library;
    private readonly string[] _names;
    private readonly Dictionary<string, byte[]> _pictures = [];
    private readonly Queue<Texture> _blank = [];
    private readonly Process _growth;
    private readonly Task _growing;
    private bool _isThere;
    private volatile bool _isOver;

    public LaterContent(ContentLibrary library, ContentBuilder builder)
    {
        (_library, _names) = (library, [.. builder.Left.Select(left => left.Name)]);
        Map = FirstMatches.Find(builder.ContentFolder)!.Arenas[0];
        foreach (var (folder, endings) in Kinds)
        {
            foreach (var ending in endings)
            {
                var picture = BlankLike(Directory.EnumerateFiles(builder.CacheFolder, "*" + ending).First());
                foreach (var (_, name) in builder.Left.Where(left => left.Folder == folder)) _pictures[name + ending] = picture;
            }
        }

        _library.Add(this);
        _library.Reserve = this;
        _growth = Process.Start(new ProcessStartInfo("dotnet", [typeof(ContentBuilder).Assembly.Location]))!;
        _growing = Task.Run(async () =>
        {
            await _growth.WaitForExitAsync().ConfigureAwait(false);
            // Whatever kept that process from it.
            if (!_isOver) ContentFiles.Builder.Build(ContentHalf.Both);
        });
    }

    /// <summary>All of it is there. It never comes when something could not be made.</summary>
    public event Action? Grown;

    /// <summary>Where one can play meanwhile.</summary>
    public string Map { get; }

    IEnumerable<(string Key, string Name)> Engine.IContentSource.Files => _pictures.Keys.Select(static name => (name, name));

    bool IContentReserve.IsReady => _growing.IsCompleted;

    /// <summary>Takes them in when they are ready, picture by picture. Call it where nobody fights: each costs a moment.</summary>
    public void Update()
    {
        if (!_isThere && _growing.IsCompleted) TakeIn();
        if (_blank.TryDequeue(out var picture)) Paint(picture);
    }

    public void Dispose()
    {
        _isOver = true;
        if (!_growth.HasExited) _growth.Kill();
        _growth.Dispose();
    }

    byte[]? Engine.IContentSource.Read(string key) => _pictures.GetValueOrDefault(key);

    bool IContentReserve.Has(string key) =>
        Array.Exists(_names,
            name => key.Length > name.Length && key.StartsWith(name, StringComparison.Ordinal) && key[name.Length] is '.' or '_');

    void IContentReserve.Bring(string key) => TakeIn();

    private static byte[] BlankLike(string picture)
    {
        var size = PictureImport.Read(File.ReadAllBytes(picture), ".png");
        using var file = new MemoryStream();
        PngFile.Write(file, new Texture(size.Width, size.Height, new byte[size.Width * size.Height * 4]));
        return file.ToArray();
    }

    private void TakeIn()
    {
        _isThere = true;
        try
        {
            _growing.GetAwaiter().GetResult();
            Grown?.Invoke();
        }
        catch (Exception mistake)
        {
            EngineLog.Report(mistake);
        }

        // Whoever shows the blank pictures keeps them.
        foreach (var name in _pictures.Keys) _blank.Enqueue(_library.Load<Texture>(name));
        _library.Reserve = null;
        _library.Remove(this);
        _library.Add(new FolderSource(ContentFiles.Builder.CacheFolder));
        EngineLog.Info($"Grown beside the game: {string.Join(", ", _names)}");
    }

    private void Paint(Texture picture)
    {
        if (_library.Read(picture.Name) is not { } file) return;
        var grown = PictureImport.Read(file, ".png");
        picture.SetPixels(grown.Width, grown.Height, grown.Pixels);
    }
}
