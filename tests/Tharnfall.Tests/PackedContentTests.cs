using System.Runtime.CompilerServices;
using Engine;
using Tharnfall.Packing;
using VX.ResourceSystem;
using Workshop;

namespace Tharnfall.Tests;

/// <summary>A small game's content, packed into a folder and played from there.</summary>
[CollectionDefinition(nameof(PackedContentTests), DisableParallelization = true)]
[Collection(nameof(PackedContentTests))]
public sealed class PackedContentTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public PackedContentTests()
    {
        Write("cache/.built.json", """
            { "Entries": {
                "creatures/ant look": { "Recipe": "", "Sources": {}, "Files": ["ant.prefab"] },
                "creatures/bee look": { "Recipe": "", "Sources": {}, "Files": ["bee.prefab"] } } }
            """);
        Write("cache/ant.prefab", """{ "name": "Ant", "children": [{ "use": "leg.prefab" }] }""");
        Write("cache/bee.prefab", """{ "name": "Bee", "children": [{ "use": "leg.prefab" }] }""");
        Write("content/creatures/ant.json", "{}");
        Write("content/parts/leg.prefab", """{ "name": "Leg" }""");
        Write("content/ui/first.prefab", """{ "name": "First", "children": [{ "use": "word.prefab" }] }""");
        Write("content/ui/word.prefab", """{ "name": "Word" }""");
        Write("content/databases/setup.json", "{}");
        Write("content/lobby/Yard.scene", """{ "roots": [{ "use": "bee.prefab" }, { "use": "word.prefab" }] }""");
    }

    private string Packed => _folder["packed"];

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void AChangedCreatureBringsOneBundle()
    {
        Assert.Equal(["RS.Manifest.data", "creatures_ant", "creatures_bee", "parts", "scene_yard", "start"], Pack().Keys);
        Assert.Equal(0, Packer().Pack(new TypeCatalog()));
        var before = Pack();
        Write("cache/ant.prefab", """{ "name": "Ant", "children": [{ "use": "leg.prefab" }, { "name": "Hat" }] }""");
        var after = Pack();
        Assert.Equal(before.Keys, after.Keys);
        Assert.Equal(["RS.Manifest.data", "creatures_ant"], after.Keys.Where(name => before[name] != after[name]));
    }

    [Fact]
    public void WordsTravelAndTheProgramKeepsThoseOfItsFirstScreens()
    {
        Write("content/texts/words.csv", "hello,Hello");
        var before = Pack();
        Write("content/texts/words.csv", "hello,Welcome");
        var after = Pack();
        Assert.Equal(["RS.Manifest.data", "texts"], after.Keys.Where(name => before[name] != after[name]));
        using var runtime = new Runtime();
        using var provider = Open();
        Assert.Equal("hello,Welcome", runtime.Content!.Load<TextAsset>("firstwords.csv").Text);
        Assert.False(runtime.Content.Has("words.csv"));
        Step(runtime, () => provider.IsInitialized);
        Assert.Equal("hello,Welcome", runtime.Content.Load<TextAsset>("words.csv").Text);
    }

    /// <summary>Also where whoever publishes calls the program's settings a part of the screens.</summary>
    [Fact]
    public async Task APublishedScreenBringsWhatItIsBuiltOnAndNoSettings()
    {
        var (folder, isPacked) = (Device.StreamingAssetsFolder, ContentFiles.IsPacked);
        Pack();
        Directory.CreateDirectory(_folder["program"]);
        File.Copy(Path.Combine(Packed, ContentPacker.StartBundle), _folder["program/" + ContentPacker.StartBundle]);
        Write("content/ui/word.prefab", """{ "name": "Word", "children": [{ "name": "Dot" }] }""");
        File.Delete(_folder["content/databases/setup.json"]);
        Write("content/ui/setup.json", """{ "address": "elsewhere" }""");
        Pack();
        PublishedContent.Announce(Packed);
        using var log = EngineLog.Record();
        using var published = await PublishedContent.Open(
            "http://127.0.0.1:1/", _folder["downloads"], Packed, "ant.prefab", new ContentLanguage(null!, 0), new ContentProgress());
        using var runtime = new Runtime();
        try
        {
            (Device.StreamingAssetsFolder, ContentFiles.IsPacked) = (_folder["program"], true);
            Assert.Empty(ContentFiles.OpenAuthored().Load<SceneObject>("word.prefab").Transform.Children.ToArray());
            ContentFiles.Published = published;
            var authored = ContentFiles.OpenAuthored();
            Assert.Equal("Dot", authored.Load<SceneObject>("word.prefab").Transform.Children[0].Name);
            Assert.Equal("{}", authored.Load<TextAsset>("setup.json").Text);
        }
        finally
        {
            (Device.StreamingAssetsFolder, ContentFiles.IsPacked, ContentFiles.Published) = (folder, isPacked, null);
        }
    }

    /// <summary>Nothing deletes the other's bundles, neither on the way forward nor on the way back.</summary>
    [Fact]
    public void WhoCopiesAVersionOverAnotherHasTheLastOne()
    {
        var (folder, isPacked) = (Device.StreamingAssetsFolder, ContentFiles.IsPacked);
        using var runtime = new Runtime();
        try
        {
            (Device.StreamingAssetsFolder, ContentFiles.IsPacked) = (_folder["program"], true);
            foreach (var name in (string[])["Ant", "Termite", "Ant"])
            {
                Write("cache/ant.prefab", $$"""{ "name": "{{name}}" }""");
                Pack();
                PublishedContent.Announce(Packed);
                foreach (var file in Directory.EnumerateFiles(Packed, "*", SearchOption.AllDirectories))
                {
                    var copy = Path.Combine(Device.StreamingAssetsFolder, Path.GetRelativePath(Packed, file));
                    // The others have the same bytes, and are open.
                    if (File.Exists(copy) && Path.GetFileName(file) != PublishedContent.NewestName) continue;
                    Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                    File.Copy(file, copy, overwrite: true);
                }

                Assert.Equal(name, ContentFiles.Open(ContentHalf.Physics).Load<SceneObject>("ant.prefab").Name);
                using var provider = new Client.Content.ResourceProvider(ContentFiles.OpenAuthored(), 20);
                Step(runtime, () => provider.IsInitialized);
                Assert.Equal(name, runtime.Content!.Load<SceneObject>("ant.prefab").Name);
            }
        }
        finally
        {
            (Device.StreamingAssetsFolder, ContentFiles.IsPacked) = (folder, isPacked);
        }
    }

    [Fact]
    public void EverythingIsFoundInTheBundles()
    {
        Pack();
        using var runtime = new Runtime();
        using var provider = Open();
        // What the program begins with is there at once.
        var holder = new SceneObject("holder");
        Assert.Equal("Word", provider.GetPrefabSync("First.prefab", holder)!.Transform.Children[0].Name);
        Step(runtime, () => provider.IsInitialized);

        var ant = provider.GetPrefabAsync("ant.prefab", holder)!;
        Step(runtime, () => ant.AsyncResultType != AsyncResultType.InProgress);
        Assert.Equal("Leg", ant.Result!.Transform.Children[0].Name);
        Assert.Same(ant.Result, runtime.Content!.Load<SceneObject>("ant.prefab"));

        Engine.LoadedScene? yard = null;
        provider.LoadSceneAsync("yard", SceneLoadMode.Additive, (scene, _) => yard = scene);
        Step(runtime, () => yard is not null);
        Assert.Equal(["Bee", "Word"], yard!.Scene.Roots.Select(root => root.Name));
        provider.UnloadScene(yard);
        provider.UnloadUnused();
        Assert.DoesNotContain("bee.prefab", runtime.Content.Keys);
        // Whoever asks without saying for how long keeps it.
        var bee = runtime.Content.Load<SceneObject>("bee.prefab");
        provider.UnloadUnused();
        Assert.Same(bee, runtime.Content.Load<SceneObject>("bee.prefab"));

        using var log = EngineLog.Record();
        Assert.Null(provider.GetPrefabSync("wasp.prefab", holder));
        holder.DestroyNow();
        Assert.Null(provider.GetPrefabAsync("ant.prefab", holder));
    }

    [Fact]
    public void WithoutAManifestTheStartEndsWithTheFoldersName()
    {
        Pack();
        Directory.Delete(Path.Combine(Packed, "resourcesystemmanifestcontents"), true);
        using var runtime = new Runtime();
        using var provider = Open();
        var mistake = Assert.Throws<IOException>(() => Step(runtime, () => provider.IsInitialized));
        Assert.Contains(Packed, mistake.Message);
    }

    private static void Step(Runtime runtime, Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "") =>
        Waiting.Until(condition, () => runtime.Step(0.01), awaited);

    private Client.Content.ResourceProvider Open()
    {
        var files = new FileCache(Packed);
        files.Initialize(true);
        return new Client.Content.ResourceProvider(
            new ContentLibrary(new TypeCatalog(), AssetBundle.Open(Path.Combine(Packed, ContentPacker.StartBundle))), 20, files);
    }

    private ContentPacker Packer()
    {
        var builder = new ContentBuilder(_folder["content"], _folder["cache"]);
        return new ContentPacker(builder, Packed, ["first.prefab", "setup.json"]) { Copies = { ["firstwords.csv"] = "words.csv" } };
    }

    /// <summary>Answers the version of each file.</summary>
    private SortedDictionary<string, string> Pack()
    {
        Packer().Pack(new TypeCatalog());
        var files = Directory.EnumerateFiles(Packed, "*.hashCode=*", SearchOption.AllDirectories)
            .Select(file => Path.GetFileName(file).Split(".hashCode="));
        return new SortedDictionary<string, string>(files.ToDictionary(file => file[0], file => file[1]), StringComparer.Ordinal);
    }

    private void Write(string path, string text)
    {
        var file = _folder[path];
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
