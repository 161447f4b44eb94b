using System.Diagnostics;
using Engine;
using Engine.Desktop;
using Tharn.Content;
using Tharn.Meta;
using Workshop;

namespace Tharnfall.Play;

/// <summary>
/// Arenas in which nobody plays his first matches. At a first start they grow in a process of their own, while the player plays already. Until
/// then their pictures show another arena, and whoever asks for more of them waits.
/// </summary>
internal sealed class LaterArenas : IContentReserve, Engine.IContentSource, IDisposable
{
    private const string ViewEnding = "_view.png";

    private readonly ContentLibrary _library;
    private readonly string[] _names;
    private readonly byte[] _standIn;
    private readonly Process _growth;
    private readonly Task _growing;
    private bool _isThere;
    private volatile bool _isOver;

    /// <param name="library">Has everything else.</param>
    /// <param name="builder">Has left them out.</param>
    public LaterArenas(ContentLibrary library, ContentBuilder builder)
    {
        (_library, _names) = (library, builder.LaterArenas);
        _standIn = File.ReadAllBytes(Directory.EnumerateFiles(builder.CacheFolder, "*" + ViewEnding).First());
        _library.Add(this);
        _library.Reserve = this;
        _growth = Process.Start(new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, "content", "grow"]))!;
        _growing = Task.Run(async () =>
        {
            await _growth.WaitForExitAsync().ConfigureAwait(false);
            // Whatever kept that process from it.
            if (!_isOver) ContentFiles.Builder.Build(ContentHalf.Both);
        });
    }

    IEnumerable<(string Key, string Name)> Engine.IContentSource.Files => _names.Select(static name => (name + ViewEnding, name + ViewEnding));

    /// <summary>Those that were never built and that a newcomer doesn't get to.</summary>
    public static string[] Find(ContentBuilder builder)
    {
        var unbuilt = builder.FindNewArenas();
        if (unbuilt.Length == 0) return [];
        var catalog = TharnCatalog.Create(ContentFiles.OpenRules().Load<AuthoredCatalog>("catalog.asset").ToCatalog());
        var later = catalog.Maps.Where(static map => map.RequiredGamesCount > 0).Select(static map => map.Id.Value);
        return [.. unbuilt.Intersect(later, StringComparer.OrdinalIgnoreCase)];
    }

    /// <summary>Takes them in when they are ready. Costs a moment: call it where nobody fights.</summary>
    public void Update()
    {
        if (!_isThere && _growing.IsCompleted) TakeIn();
    }

    public void Dispose()
    {
        _isOver = true;
        if (!_growth.HasExited) _growth.Kill();
        _growth.Dispose();
    }

    byte[]? Engine.IContentSource.Read(string key) => Array.Exists(_names, name => key == name + ViewEnding) ? _standIn : null;

    bool IContentReserve.Has(string key) =>
        Array.Exists(_names, name => key.Length > name.Length && key.StartsWith(name, StringComparison.Ordinal) && key[name.Length] is '.' or '_');

    void IContentReserve.Bring(string key) => TakeIn();

    private void TakeIn()
    {
        _isThere = true;
        try
        {
            _growing.GetAwaiter().GetResult();
        }
        catch (Exception mistake)
        {
            EngineLog.Report(mistake);
        }

        var views = _names.Select(name => _library.Load<Texture>(name + ViewEnding)).ToArray();
        _library.Reserve = null;
        _library.Remove(this);
        _library.Add(new FolderSource(ContentFiles.Builder.CacheFolder));
        // Whoever shows the old pictures keeps them.
        foreach (var (view, name) in views.Zip(_names))
        {
            if (_library.Read(name + ViewEnding) is not { } file) continue;
            var grown = PictureImport.Read(file, ".png");
            view.SetPixels(grown.Width, grown.Height, grown.Pixels);
        }
    }
}
