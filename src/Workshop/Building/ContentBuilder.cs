using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Engine;
using Engine.Navigation;

namespace Workshop;

/// <summary>
/// Makes files for the content library from the descriptions under the content folder, on all cores, and keeps them in a cache
/// folder. Only what a changed text or recipe needs is made again. Several processes may ask at once: one builds, the others wait.
/// </summary>
public sealed class ContentBuilder
{
    private const long TidyAboveBytes = 300 << 20;
    private const string Arenas = "arenas";
    private const string LockFile = ".lock";

    /// <summary>Each piece in the making holds up to 150 MB, and spreads over further cores by itself.</summary>
    private static readonly int Workers = Math.Min(Environment.ProcessorCount, 6);

    private static readonly Recipe[] Recipes =
    [
        // The slowest first, so that the cores end together.
        new(Arenas, ContentHalf.Look, 36, ArenaBuild.MakeLook),
        new("grounds", ContentHalf.Look, 5, ArenaBuild.MakeGround),
        new("creatures", ContentHalf.Look, 11, CreatureBuild.MakeLook),
        // Waits for the ground that its look makes.
        new(Arenas, ContentHalf.Physics, 37, ArenaBuild.MakePhysics),
        new("creatures", ContentHalf.Physics, 9, CreatureBuild.MakePhysics),
        new("landmarks", ContentHalf.Look, 1, job => job.Write(job.Name + ".model", AssemblyBuilder.Build(job.Describe<AssemblyPlan>()))),
        new("landmarks", ContentHalf.Physics, 1, LandmarkBuild.MakePhysics),
        new("weapons", ContentHalf.Look, 5, WeaponBuild.MakeLook),
        new("weapons", ContentHalf.Physics, 2, WeaponBuild.MakePhysics),
        new("details", ContentHalf.Look, 1, WeaponBuild.MakeDetail),
        new("armor", ContentHalf.Look, 2, ArmorBuild.MakeLook),
        new("music", ContentHalf.Look, 2, SoundBuild.MakeMusic),
        new("sounds", ContentHalf.Look, 2, SoundBuild.MakeSounds),
        new(null, ContentHalf.Look, 17, MakeShared) { Name = "shared" },
        // For arenas that describe no air of their own, and for the gallery.
        new(null, ContentHalf.Look, 1,
            job => job.Write("sky.texture", new Model { Textures = { ["Sky"] = job.Builder.Sky() } })) { Name = "sky" },
    ];

    private readonly ConcurrentDictionary<string, Lazy<object>> _shared = [];
    private List<Work> _left = [];

    /// <param name="contentFolder">Holds the descriptions.</param>
    /// <param name="cacheFolder">Belongs to the builder alone: it deletes what it doesn't know.</param>
    /// <param name="walkers">The classes of creatures for which ways over the arenas are baked, the smallest first.</param>
    public ContentBuilder(string contentFolder, string cacheFolder, params NavigationAgent[] walkers)
    {
        ContentFolder = Path.GetFullPath(contentFolder);
        CacheFolder = Path.GetFullPath(cacheFolder);
        Walkers = walkers;
    }

    public string ContentFolder { get; }

    public string CacheFolder { get; }

    public NavigationAgent[] Walkers { get; }

    /// <summary>The descriptions that <see cref="LeaveRest"/> has left out, with their folders.</summary>
    public IReadOnlyList<(string? Folder, string Name)> Left => [.. _left.Select(work => (work.Recipe.Folder, work.Name)).Distinct()];

    /// <summary>Leaves to another builder what no first match shows and what was not built yet.</summary>
    public void LeaveRest()
    {
        if (FirstMatches.Find(ContentFolder) is not { } first) return;
        var index = BuildIndex.Read(CacheFolder);
        _left = [.. Find(ContentHalf.Both).Where(work => !index.Entries.ContainsKey(work.Key) && !first.Show(work.Recipe, work.Name))];
    }

    /// <summary>Answers how many pieces had to be built.</summary>
    /// <exception cref="DescriptionException">A description has mistakes; what could be built is kept.</exception>
    public int Build(ContentHalf halves, Action<BuildProgress>? progress = null) => Build(FindWanted(halves), progress, sweeps: true);

    /// <summary>How many pieces a build would make now.</summary>
    public int CountStale(ContentHalf halves)
    {
        var index = BuildIndex.Read(CacheFolder);
        return FindWanted(halves).Count(work => !IsFresh(work, index));
    }

    /// <summary>A builder for the content folder beside the program or above it; the cache lies next to that folder.</summary>
    public static ContentBuilder FindAbove(params NavigationAgent[] walkers)
    {
        var content = FolderSource.FindAbove("content").Folder;
        return new ContentBuilder(content, Path.Combine(content, "..", "cache", "content"), walkers);
    }

    /// <summary>All content: the authored files, and beside them what is built of their descriptions, now if need be.</summary>
    public ContentLibrary Open(TypeCatalog types, ContentHalf halves, Action<BuildProgress>? progress = null)
    {
        Build(halves, progress);
        return new ContentLibrary(types, new FolderSource(ContentFolder), new FolderSource(CacheFolder))
        {
            HasPictures = halves.HasFlag(ContentHalf.Look),
        };
    }

    /// <summary>The texts of a folder are descriptions, from which content is built.</summary>
    internal static bool Describes(string folder) => Array.Exists(Recipes, recipe => recipe.Folder == folder);

    /// <summary>The model of one description, built if need be.</summary>
    /// <param name="ending">Of its file.</param>
    public Model GetModel(string? folder, string name, string ending = ".model")
    {
        Build(Find(ContentHalf.Look).Where(work => work.Recipe.Folder == folder && work.Name == name), null, sweeps: false);
        using var stream = File.OpenRead(Path.Combine(CacheFolder, name + ending));
        var model = ModelFile.Read(stream);
        model.Name = name;
        return model;
    }

    /// <summary>For what both halves need: it is worked out once in a build.</summary>
    internal T Share<T>(string key, Func<T> make) where T : class => (T)_shared.GetOrAdd(key, _ => new Lazy<object>(() => make())).Value;

    internal Texture Sky() => Share("sky", () => new SkyPainter(new AirPlan()).Draw());

    private int Build(IEnumerable<Work> wanted, Action<BuildProgress>? progress, bool sweeps)
    {
        var all = wanted.ToList();
        var index = BuildIndex.Read(CacheFolder);
        var awaited = all.FindAll(work => !IsFresh(work, index));
        if (awaited.Count == 0 && !(sweeps && Orphans(index).Count > 0)) return 0;

        Directory.CreateDirectory(CacheFolder);
        var (done, count) = (0, awaited.Count);
        using var gate = Enter(
            LookOn, () => progress?.Invoke(new BuildProgress("waits for another process that builds", done, count, TimeSpan.Zero)));
        if (gate is null) return 0;
        // Somebody else may have built a part of it meanwhile.
        index = BuildIndex.Read(CacheFolder);
        var stale = all.FindAll(work => !IsFresh(work, index));
        done = Math.Max(0, count - stale.Count);
        count = done + stale.Count;
        var failures = new ConcurrentQueue<Exception>();
        try
        {
            Parallel.ForEach(
                Partitioner.Create(stale, EnumerablePartitionerOptions.NoBuffering),
                new ParallelOptions { MaxDegreeOfParallelism = Workers },
                Make);
        }
        catch (AggregateException faults)
        {
            // A full disk, say, which every worker meets. Who asked is told of it once, as by anything else that writes.
            ExceptionDispatchInfo.Throw(CauseOf(faults));
        }

        _shared.Clear();
        if (sweeps) Sweep(index);
        if (failures.TryPeek(out var first))
            throw new DescriptionException(string.Join(Environment.NewLine, failures.Select(failure => failure.Message).Distinct()), first);
        return stale.Count;

        // While another process builds, its work counts. It may be all that is wanted here, long before that process ends.
        bool LookOn()
        {
            var theirs = BuildIndex.Read(CacheFolder);
            var ready = awaited.FindAll(work => IsFresh(work, theirs));
            if (ready.Count == 0) return false;
            awaited = [.. awaited.Except(ready)];
            progress?.Invoke(new BuildProgress(ready[^1].Key, done += ready.Count, count, TimeSpan.Zero));
            return awaited.Count == 0;
        }

        void Make(Work work)
        {
            var clock = Stopwatch.StartNew();
            try
            {
                var job = new BuildJob(this, work.Recipe.Folder ?? "", work.Name);
                work.Recipe.Make(job);
                // Its pictures and grids are large, and the collector would let those of many pieces pile up.
                if (GC.GetTotalMemory(false) > TidyAboveBytes) GC.Collect();
                Note(work, job, clock.Elapsed);
            }
            catch (Exception fault) when (work.Recipe.Folder is { } folder
                && CauseOf(fault) is not (IOException or UnauthorizedAccessException))
            {
                failures.Enqueue(DescriptionException.In($"{folder}/{work.Name}.json", CauseOf(fault)));
            }
        }

        void Note(Work work, BuildJob job, TimeSpan duration)
        {
            lock (index)
            {
                index.Entries[work.Key] = new BuildEntry(MarkOf(work.Recipe), job.Sources, job.Files);
                index.Write(CacheFolder);
                progress?.Invoke(new BuildProgress(work.Key, ++done, count, duration));
            }
        }
    }

    /// <summary>A recipe may have workers of its own, which fail side by side.</summary>
    private static Exception CauseOf(Exception fault) => fault is AggregateException several ? several.Flatten().InnerExceptions[0] : fault;

    private IEnumerable<Work> FindWanted(ContentHalf halves) => Find(halves).Except(_left);

    private IEnumerable<Work> Find(ContentHalf halves) =>
        from recipe in Recipes
        where halves.HasFlag(recipe.Half)
        from name in recipe.Folder is null ? [recipe.Name] : NamesIn(recipe.Folder)
        select new Work(recipe, name);

    /// <summary>The descriptions in one of the folders.</summary>
    internal IEnumerable<string> NamesIn(string folder)
    {
        var path = Path.Combine(ContentFolder, folder);
        if (!Directory.Exists(path)) return [];
        return Directory.EnumerateFiles(path, "*.json").Select(file => Path.GetFileNameWithoutExtension(file)!)
            .Order(StringComparer.Ordinal);
    }

    /// <summary>Ways over an arena depend on who walks them, armour on who there is to wear it.</summary>
    private string MarkOf(Recipe recipe) => recipe switch
    {
        { Folder: Arenas, Half: ContentHalf.Physics } => BuildJob.Mark($"{recipe.Version} {string.Join(' ', Walkers)}"),
        { Folder: "armor" } => BuildJob.Mark($"{recipe.Version} {string.Join(' ', NamesIn("creatures"))}"),
        _ => $"{recipe.Version}",
    };

    private bool IsFresh(Work work, BuildIndex index) =>
        index.Entries.TryGetValue(work.Key, out var entry)
        && entry.Recipe == MarkOf(work.Recipe)
        && entry.Files.All(file => File.Exists(Path.Combine(CacheFolder, file)))
        && entry.Sources.All(source => IsUnchanged(source.Key, source.Value));

    private bool IsUnchanged(string source, string mark)
    {
        var path = Path.Combine(ContentFolder, source);
        return File.Exists(path) && BuildJob.Mark(File.ReadAllText(path)) == mark;
    }

    private List<string> Orphans(BuildIndex index) => [.. index.Entries.Keys.Except(Find(ContentHalf.Both).Select(work => work.Key))];

    /// <summary>Forgets what has no description any more, and what a process that was ended had begun to write.</summary>
    private void Sweep(BuildIndex index)
    {
        foreach (var old in Orphans(index)) index.Entries.Remove(old);
        HashSet<string> kept = [LockFile, BuildIndex.FileName, .. index.Entries.Values.SelectMany(entry => entry.Files)];
        foreach (var file in Directory.EnumerateFiles(CacheFolder))
        {
            if (!kept.Contains(Path.GetFileName(file))) File.Delete(file);
        }

        // Last, when there is room for it.
        index.Write(CacheFolder);
    }

    /// <summary>The file stays locked for as long as the answer is open.</summary>
    /// <param name="isOver">Asked now and then while somebody else has it. True ends the wait, and nothing is answered.</param>
    /// <param name="tell">Called once if it has to wait.</param>
    private FileStream? Enter(Func<bool> isOver, Action tell)
    {
        for (var waits = false; ; waits = true)
        {
            try
            {
                return new FileStream(Path.Combine(CacheFolder, LockFile), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException fault) when (StoredFile.IsTaken(fault))
            {
                if (!waits) tell();
                if (isOver()) return null;
                Thread.Sleep(100);
            }
        }
    }

    private static void MakeShared(BuildJob job)
    {
        var model = new Model();
        model.Textures.Add("Grain", MaterialTextures.Grain());
        model.Textures.Add("Scales", MaterialTextures.Scales());
        model.Textures.Add("Stamps", EffectStamps.Draw());
        job.Write("shared.model", model);
        job.Write("stamps.texture", new Model { Textures = { ["Stamps"] = model.Textures["Stamps"] } });
        job.Write("clouds.texture", new Model { Textures = { ["Clouds"] = LandTextures.Clouds() } });
        job.Write("signs.texture", new Model { Textures = { ["Signs"] = EffectSigns.Draw() } });
    }

    private sealed record Work(Recipe Recipe, string Name)
    {
        public string Key { get; } = Recipe.KeyFor(Name);
    }
}
