using System.Runtime.CompilerServices;
using Engine;
using VX.Common.Engine;
using VX.ResourceSystem;

namespace Vx.Tests;

/// <summary>A resource system over real bundles in a folder of its own, and a main thread to step.</summary>
internal sealed class BundleStage : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public BundleStage(int maxLoadings = 20)
    {
        Runtime.Content = new ContentLibrary(new TypeCatalog());
        CoroutineManager.Initialize();
        System = new ResourceSystem(20);
        Cache = new FileCache(_folder.Path);
        Provider = new ManifestResourceProvider(
            new NoFileLoader(), Cache, new FileCacheFileInfoProvider(), maxLoadings, LoadMode.Offline, true, false, HashMethod.MD5);
        System.Bind(Provider);
    }

    public Runtime Runtime { get; } = new();

    public ResourceSystem System { get; }

    public FileCache Cache { get; }

    public ManifestResourceProvider Provider { get; }

    public ResourceSystemManifest Manifest { get; } = new();

    public string OpenBundles
    {
        get
        {
            lock (Provider.BundleLoader.Bundles)
            {
                return string.Join(' ',
                    Provider.BundleLoader.Bundles.Keys.Select(bundle => bundle.Name).Order());
            }
        }
    }

    /// <param name="files">Name, text and the names that it needs.</param>
    public BundleStage With(string bundle, params (string Name, string Text, string[] Needs)[] files)
    {
        Directory.CreateDirectory(_folder["bundles"]);
        AssetBundle.Write(_folder[$"bundles/{bundle}.hashCode=1"],
            files.Select(file => (file.Name, global::System.Text.Encoding.UTF8.GetBytes(file.Text))));
        foreach (var (name, _, needs) in files)
        {
            if (name.EndsWith(ContentLibrary.SceneEnding, StringComparison.Ordinal))
            {
                var scene = Path.GetFileNameWithoutExtension(name);
                Manifest.SceneInfos.Add(scene.ToLowerInvariant(), new SceneInfo(scene) { Dependencies = [.. needs] });
            }
            else
            {
                Manifest.AssetInfos.Add(name, new AssetInfo(name) { Dependencies = [.. needs] });
            }
        }

        Manifest.BundleInfos.Add(bundle,
            new BundleInfo(bundle,
                [.. files.Select(file =>
                    Path.ChangeExtension(file.Name,
                        file.Name.EndsWith(ContentLibrary.SceneEnding, StringComparison.Ordinal)
                            ? null
                            : Path.GetExtension(file.Name)))])
            { HashCode = "1" });
        return this;
    }

    public BundleStage Open()
    {
        Cache.Initialize(false);
        Manifest.Initialize();
        Provider.Initialize(Manifest);
        return this;
    }

    public void StepUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "") =>
        Waiting.Until(condition, () => Runtime.Step(0.01), awaited, Provider.ToString);

    public void Dispose()
    {
        System.Dispose();
        Runtime.Dispose();
        _folder.Dispose();
    }

    private sealed class NoFileLoader : IFileLoader
    {
        public DownloadFileRequest LoadFile(
            string url, string path, OnProgress onProgress, OnResponse onResponse, Func<string, Exception?>? checkHash, long size) =>
            throw new InvalidOperationException("Nothing is downloaded here.");
    }
}

/// <summary>Somebody who needs assets until he is told otherwise.</summary>
internal sealed class Reader : IReferrer
{
    public bool IsGone { get; set; }

    public bool IsDisposed() => IsGone;
}
