using Engine;
using VX.Common.Engine;
using VX.ResourceSystem;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class ExternalContentTests : IDisposable
{
    private readonly FileServer _server = new();
    private readonly TemporaryFolder _folder = new();
    private readonly Runtime _runtime = new();

    public void Dispose()
    {
        _runtime.Dispose();
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void AFileIsFetchedOnceAndThenFoundInTheCache()
    {
        _server.Files["news/today.txt"] = "Grüße"u8.ToArray();
        var address = _server.Address + "news/today.txt?hashCode=";
        using (var system = Start(LoadMode.Online))
        {
            Assert.False(system.IsInCache(address + "1"));
            Assert.Equal("Grüße", Load<string>(system, address + "1").Object);
        }

        using (var system = Start(LoadMode.Offline))
        {
            Assert.Equal("Grüße", Load<string>(system, address + "1").Object);
            Assert.Equal("Grüße", system.LoadExternal<string>(new ExternalContent(address + "1")));
            Assert.Contains("not found in cache", Load<string>(system, address + "2").Error!.Message);
            Assert.Contains("Creator for type", Load<Version>(system, address + "1").Error!.Message);
        }

        Assert.Single(_server.Requests);
    }

    private ResourceSystem Start(LoadMode mode)
    {
        var cache = new FileCache(_folder.Path);
        cache.Initialize(checkHashes: true);
        var system = new ResourceSystem(2);
        system.Bind(new ExternalResourceProvider(
            new WebClientLoader(2, 1, 60_000), cache, new FileCacheFileInfoProvider(), HashMethod.MD5)
        { LoadMode = mode });
        return system;
    }

    private VX.Common.Responses.ObjectResponse<T> Load<T>(ResourceSystem system, string url)
    {
        VX.Common.Responses.ObjectResponse<T>? answer = null;
        system.LoadExternal<T>(url, response => answer = response);
        Waiting.Until(() => answer != null, () => _runtime.Step(0.01), awaited: url);
        return answer!;
    }
}
