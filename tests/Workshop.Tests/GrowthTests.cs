/*
 * Grows models from the descriptions in the real content folder and checks their shape, skinning
 * and size, and that a mistake in a description is reported with its place. Files turns the JSON
 * files of a folder into theory data, so a new description is tested as soon as it lies there. The
 * limits are ranges rather than exact values, which leaves room to change a description without
 * touching the tests.
 */
using System.Numerics;

namespace Workshop.Tests;

public class GrowthTests
{
    private static readonly string Content = FindContent();

    public static TheoryData<string> Files(string folder) =>
        [.. Directory.EnumerateFiles(Path.Combine(Content, folder), "*.json").Select(file => Path.GetFileNameWithoutExtension(file)!)];

    [Fact]
    public void ASculptedBallIsClosedAndKeepsItsRadiusWhenThinned()
    {
        // Negative inside, zero on the skin and positive outside: a point 0.5 from the centre
        // gives -0.5.
        Solid ball = point => point.Length() - 1;
        var thin = Thinner.Thin(ball.Skin(new Vector3(-1.2f), new Vector3(1.2f), 0.1f), 200);

        Assert.InRange(thin.Triangles.Count / 3, 150, 200);
        Assert.All(thin.Points, point => Assert.InRange(point.Length(), 0.9f, 1.1f));
        var edges = new Dictionary<(int, int), int>();
        for (var corner = 0; corner < thin.Triangles.Count; corner++)
        {
            // The third corner of a triangle leads back to its first: corner 4 goes on to 5, and 5
            // back to 3.
            var next = corner % 3 == 2 ? corner - 2 : corner + 1;
            var edge = (thin.Triangles[corner], thin.Triangles[next]);
            edges[edge] = edges.GetValueOrDefault(edge) + 1;
        }

        // In a closed skin whose triangles all wind the same way, each edge is met exactly once in
        // the other direction. A hole gives 0 here, and an edge shared by too many triangles gives
        // 2 or more.
        Assert.All(edges, edge => Assert.Equal(1, edges.GetValueOrDefault((edge.Key.Item2, edge.Key.Item1))));
    }

    [Fact]
    public void AnAnimalGrowsWholeSkinnedAndFacingOutwards()
    {
        var model = CreatureGrower.Grow(Description.Read<CreaturePlan>(Path.Combine(Content, "creatures", "sprinter.json")));

        var rig = model.Rig!;
        // Parents come before their children, so one pass in order can place all bones. Bone 0 is
        // the root and is left out.
        for (var bone = 1; bone < rig.Bones.Length; bone++) Assert.InRange(rig.Bones[bone].Parent, 0, bone - 1);
        Assert.Equal("Head", rig.Bones[rig.Body!.Head].Name);
        Assert.True(rig.Bones[rig.Body.BoneOf(0)].Rest.Z < rig.Bones[0].Rest.Z, "the tail points back");
        Assert.InRange(model.Meshes["Body0"].TriangleCount, 4000, 7000);
        Assert.True(model.Meshes["Body1"].TriangleCount > 2 * model.Meshes["Body2"].TriangleCount);
        foreach (var mesh in model.Meshes.Values)
        {
            // Four weights are packed into one number, a byte each, and have to add up to 255, or
            // the skin would shrink or swell as bones move.
            Assert.All(mesh.Weights,
                weights => Assert.Equal(255u, (weights & 255) + (weights >> 8 & 255) + (weights >> 16 & 255) + (weights >> 24)));
            Assert.All(mesh.Bones, bones => Assert.All(BitConverter.GetBytes(bones), bone => Assert.True(bone < rig.Bones.Length)));
            Assert.All(mesh.Positions, position => Assert.True(float.IsFinite(position.Length())));
        }
    }

    [Theory]
    [MemberData(nameof(Files), "armor")]
    public void APieceOfArmourLiesOnTheSkinOfEveryAnimal(string name)
    {
        var plan = Description.Read<ArmorPlan>(Path.Combine(Content, "armor", name + ".json"));
        Assert.All(Directory.GetFiles(Path.Combine(Content, "creatures"), "*.json"), file =>
        {
            var anatomy = new Anatomy(Description.Read<CreaturePlan>(file));
            var piece = ArmorFitter.Fit(plan, anatomy, name, 0);
            Assert.InRange(piece.TriangleCount, 40, 2000);
            // The corner deepest in the body may lie 0.6 under the skin but at most 0.1 above it,
            // so the piece doesn't float; the outermost has to show by at least 0.02.
            Assert.InRange(piece.Positions.Min(anatomy.Body), -0.6f, 0.1f);
            Assert.InRange(piece.Positions.Max(anatomy.Body), 0.02f, 0.6f);
        });
    }

    [Theory]
    [MemberData(nameof(Files), "weapons")]
    [MemberData(nameof(Files), "landmarks")]
    public void EverythingBuiltHasALighterFarVersion(string name)
    {
        // The theory data holds bare names from two folders, so the folder has to be found again.
        // A name present in both would be taken as a weapon.
        var folder = File.Exists(Path.Combine(Content, "weapons", name + ".json")) ? "weapons" : "landmarks";
        var model = AssemblyBuilder.Build(Description.Read<AssemblyPlan>(Path.Combine(Content, folder, name + ".json")));

        Assert.InRange(model.Meshes["Body1"].TriangleCount, 50, model.Meshes["Body0"].TriangleCount - 1);
    }

    [Theory]
    [MemberData(nameof(Files), "creatures")]
    public void EveryDescribedAnimalCanBeRead(string name) =>
        Assert.NotEmpty(Description.Read<CreaturePlan>(Path.Combine(Content, "creatures", name + ".json")).Limbs);

    /// <summary>
    /// An unknown key, a colour in the wrong form and a missing value, each with the word that the
    /// message has to contain.
    /// </summary>
    [Theory]
    [InlineData("""{ "kind": "fern", "count": 1, "drak": "#000000" }""", "drak")]
    [InlineData("""{ "kind": "fern", "count": 1, "light": "green" }""", "#RRGGBB")]
    [InlineData("""{ "kind": "fern" }""", "count")]
    public void AMistakeNamesItsPlace(string text, string expected)
    {
        var mistake = Assert.Throws<DescriptionException>(() => Description.Parse<GrowthPlan>(text, "grove.json"));

        Assert.StartsWith("grove.json, line 1", mistake.Message);
        Assert.Contains(expected, mistake.Message);
    }

    private static string FindContent()
    {
        // Climbs from the folder of the test binaries to the one that holds the solution, so the
        // tests have to run from somewhere below it.
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Tharnfall.slnx"))) folder = folder.Parent;
        return Path.Combine(folder!.FullName, "content");
    }
}
