/*
 * Runs a content builder on a temporary folder and checks which steps it reports, which files stay
 * in its cache and what it throws. The constructor makes the landmarks folder, because Describe
 * writes its JSON there and File.WriteAllText creates no folders. Build then runs the physics half
 * and gives back the names of the steps, so an empty list means that all was up to date. xUnit
 * makes a new instance for each case, so no cache passes from one test to another.
 */
namespace Workshop.Tests;

public sealed class ContentBuilderTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly ContentBuilder _builder;

    public ContentBuilderTests()
    {
        _builder = new ContentBuilder(_folder["content"], _folder["cache"]);
        Directory.CreateDirectory(Path.Combine(_builder.ContentFolder, "landmarks"));
    }

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void OnlyWhatChangedIsBuiltAgainAndWhatIsGoneIsSweptAway()
    {
        Describe("post", 1);
        Describe("wall", 2);
        Assert.Equal(["landmarks/post physics", "landmarks/wall physics"], Build());
        Assert.Empty(Build());

        Describe("post", 5);
        Assert.Equal(["landmarks/post physics"], Build());

        // The description is unchanged here: a missing output alone has to be reason enough to
        // build again.
        File.Delete(Path.Combine(_builder.CacheFolder, "wall_hull.mesh"));
        Assert.Equal(["landmarks/wall physics"], Build());

        File.Delete(Path.Combine(_builder.ContentFolder, "landmarks", "wall.json"));
        File.WriteAllText(Path.Combine(_builder.CacheFolder, "stray.model"), "");
        // The player left while this was written.
        File.WriteAllText(Path.Combine(_builder.CacheFolder, ".post_hull.mesh.4711"), "");
        // Nothing is left to build, yet this run still has to clear the cache of the wall's mesh
        // and both stray files.
        Assert.Empty(Build());
        var left = Directory.GetFiles(_builder.CacheFolder).Select(file => Path.GetFileName(file));
        Assert.Equal([".built.json", ".lock", "post_crown.mesh", "post_hull.mesh"], left.Order(StringComparer.Ordinal));
    }

    /// <summary>
    /// The first case misspells "parts"; the second hangs its box on "Roof" while the only bone is
    /// "Root", and there only the file has to be named.
    /// </summary>
    [Theory]
    [InlineData("""{ "bones": [], "prats": [] }""", "landmarks/wall.json, line 1")]
    [InlineData("""{ "bones": [{ "name": "Root" }], "parts": [{ "bone": "Roof", "box": { "at": [0, 0, 0], "size": [1, 1, 1] } }] }""",
        "landmarks/wall.json")]
    public void AMistakeIsToldWithItsFileAndDoesNotStopTheOthers(string description, string told)
    {
        Describe("post", 1);
        File.WriteAllText(Path.Combine(_builder.ContentFolder, "landmarks", "wall.json"), description);

        var mistake = Assert.Throws<DescriptionException>(Build);

        Assert.StartsWith(told, mistake.Message);
        Assert.True(File.Exists(Path.Combine(_builder.CacheFolder, "post_hull.mesh")));
    }

    /// <summary>It may wear another's, or be misspelt.</summary>
    [Fact]
    public void ACreatureWithoutABodyOfItsOwnMayBeMetFirst()
    {
        Describe("post", 1);
        File.WriteAllText(Path.Combine(_builder.ContentFolder, "firstmatches.json"), """{ "arenas": [], "creatures": ["twin"], "modules": [] }""");

        // No description of "twin" exists in this content folder, and the call has to get past
        // that without throwing.
        _builder.LeaveRest();

        Assert.Equal(["landmarks/post physics"], Build());
    }

    [Fact]
    public void AnotherBuilderIsWaitedForButNotAFolderThatTakesNothing()
    {
        Describe("post", 1);
        var gate = Path.Combine(Directory.CreateDirectory(_builder.CacheFolder).FullName, ".lock");
        // FileShare.None keeps the lock file from being opened again. The first step reported
        // disposes this stream, and only then can the build go on.
        var other = new FileStream(gate, FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        var told = new List<string>();
        _builder.Build(ContentHalf.Physics, step =>
        {
            told.Add(step.Name);
            other.Dispose();
        });
        Assert.Equal(["waits for another process that builds", "landmarks/post physics"], told);

        Describe("post", 2);
        File.Delete(gate);
        // A program that runs can't be written, whoever tries.
        File.CreateSymbolicLink(gate, Environment.ProcessPath!);
        // IOException and UnauthorizedAccessException both derive from SystemException, so either
        // passes.
        Assert.ThrowsAny<SystemException>(Build);
    }

    [Fact]
    public void ADiskThatRefusesTheIndexEndsTheBuild()
    {
        for (var name = 'a'; name <= 'z'; name++) Describe(name.ToString(), 1);
        // A folder takes the name that ends in this process's id, so a file can't be written
        // there.
        Directory.CreateDirectory(Path.Combine(_builder.CacheFolder, $".built.json.{Environment.ProcessId}"));
        Assert.Throws<UnauthorizedAccessException>(Build);
    }

    [Fact]
    public void AModelIsStoredAsItGrew()
    {
        Describe("post", 4);
        var grown = AssemblyBuilder.Build(Description.Read<AssemblyPlan>(Path.Combine(_builder.ContentFolder, "landmarks", "post.json")));

        // No build ran before this, so the model has to come from the call itself. It is compared
        // with one grown directly, to the last bit of each position.
        var stored = _builder.GetModel("landmarks", "post");

        Assert.Equal(grown.Meshes["Body0"].Positions, stored.Meshes["Body0"].Positions);
        Assert.Equal(grown.Rig!.Bones, stored.Rig!.Bones);
        Assert.Equal(3, stored.Numbers["kick"].X);
    }

    private List<string> Build()
    {
        var built = new List<string>();
        _builder.Build(ContentHalf.Physics, step => built.Add(step.Name));
        // Sorted, so that the tests don't depend on the order in which steps are reported.
        return [.. built.Order()];
    }

    /// <summary>
    /// The box is placed by its centre, so half the height stands it on the ground: a height of 5
    /// gives a centre at 2.5 and a span from 0 to 5.
    /// </summary>
    private void Describe(string name, float height) =>
        File.WriteAllText(Path.Combine(_builder.ContentFolder, "landmarks", name + ".json"), $$"""
        { "bones": [{ "name": "Root" }], "numbers": { "kick": 3 },
          "parts": [{ "box": { "at": [0, {{height / 2}}, 0], "size": [1, {{height}}, 1] } }] }
        """);
}
