/*
 * Checks that a kiln stores a grown model in its cache and grows it anew when the description
 * changes or the stored file is damaged. The steps build on one another: the same cache is filled,
 * cut short and then outdated.
 */
using Engine;

namespace Workshop.Tests;

public sealed class KilnTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kiln").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_model_is_stored_until_its_text_changes_and_survives_a_damaged_file()
    {
        var (content, cache) = (Path.Combine(_folder, "content"), Path.Combine(_folder, "cache"));
        var text = Path.Combine(content, "landmarks", "post.json");
        Directory.CreateDirectory(Path.GetDirectoryName(text)!);
        Write(1);
        var kiln = new Kiln(content, cache);

        var grown = kiln.Landmark("post");
        var stored = kiln.Landmark("post");
        var file = Assert.Single(Directory.GetFiles(cache));

        Assert.Equal(grown.Meshes["Body0"].Positions, stored.Meshes["Body0"].Positions);
        Assert.Equal(grown.Rig!.Bones, stored.Rig!.Bones);
        Assert.Equal(3, stored.Numbers["kick"].X);

        // Only the first 100 bytes remain, and the kiln has to return the full model all the same.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..100]);
        Assert.Equal(grown.Meshes["Body0"].Triangles, kiln.Landmark("post").Meshes["Body0"].Triangles);

        Write(5);
        Assert.Equal(5, kiln.Landmark("post").Meshes["Body0"].Max.Y);
        // Changed text leads to another file name, and Single also proves that the old file is
        // gone.
        Assert.NotEqual(file, Assert.Single(Directory.GetFiles(cache)));

        void Write(float height) => File.WriteAllText(text, $$"""
            { "bones": [{ "name": "Root" }], "numbers": { "kick": 3 },
              "parts": [{ "box": { "at": [0, {{height / 2}}, 0], "size": [1, {{height}}, 1] } }] }
            """);
    }
}
