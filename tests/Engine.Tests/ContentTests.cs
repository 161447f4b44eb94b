using System.Numerics;
using System.Text;
using System.Text.Json;

namespace Engine.Tests;

public sealed class ContentTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TextSource _files = new();

    public void Dispose() => _runtime.Dispose();

    public interface IGauge
    {
        int Level { get; }
    }

    public sealed class Panel : Component
    {
        public Gauge? PlayerGauge;
        public IGauge? AnyGauge;
        public SceneObject? Marker;
        public string Title = "untitled";
        [Authored] private List<Row> _rows = [];
        [NotAuthored] public int Loads;

        public IReadOnlyList<Row> Rows => _rows;

        protected override void OnLoaded() => Loads++;
    }

    public sealed class Gauge : Component, IGauge
    {
        public Color Color = Color.White;
        public float Width = 3;
        public Curve Growth = Curve.Linear;
        public GaugeStyle Style;

        public int Level => 7;
    }

    public enum GaugeStyle
    {
        Plain,
        Round,
    }

    public class Row
    {
        public int Count = 1;
        public Vector3 Place;
    }

    public sealed class NamedRow : Row
    {
        public string Label = "";
    }

    public sealed class RowDb : Asset
    {
        public Row[] Rows = [];
        public RowDb? Next;
        public Dictionary<string, int> Prices = [];
        public string IconName = "";
        public Sprite? Icon;
    }

    private ContentLibrary Library() => new(new TypeCatalog(typeof(ContentTests).Assembly), _files);

    [Fact]
    public void ATemplateTextBecomesWiredObjects()
    {
        _files["Panel.prefab"] = """
            {
              "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] },
              "components": [ { "type": "Panel", "PlayerGauge": "#gauge", "AnyGauge": "#gauge", "Marker": "marker.prefab", "title": "#1 @home",
                "_rows": [ { "Count": 2 }, { "type": "NamedRow", "Label": "last", "Place": [1, 2, 3] } ] } ],
              "children": [
                // further down than the reference to it
                { "id": "gauge", "name": "Gauge", "active": false, "layer": 5, "rect": { "size": [140, 40] },
                  "components": [ { "type": "Gauge", "color": "#3C3", "Growth": [[0, 0], [2, 10]], "Style": "Round" } ], },
              ],
            }
            """;
        _files["marker.prefab"] = """{ "position": [0, 1, 0], "rotation": [0, 90, 0] }""";

        var panel = Library().Load<Panel>("PANEL.prefab").SceneObject.Instantiate().GetComponent<Panel>()!;

        var gauge = panel.Transform.Find("Gauge")!.GetComponent<Gauge>()!;
        Assert.Equal("Panel", panel.Name);
        Assert.Same(gauge, panel.PlayerGauge);
        Assert.Same(gauge, panel.AnyGauge);
        Assert.Equal("marker", panel.Marker!.Name);
        Assert.Equal("#1 @home", panel.Title);
        Assert.Equal(5, Assert.IsType<NamedRow>(panel.Rows[1]).Place.X + panel.Rows[0].Count + 2);
        Assert.Equal((5f, 3f, "#33CC33", GaugeStyle.Round), (gauge.Growth.Evaluate(1), gauge.Width, gauge.Color.ToString(), gauge.Style));
        Assert.Equal((false, 5, new Vector2(140, 40)), (gauge.SceneObject.Active, gauge.SceneObject.Layer, gauge.Rect!.Size));
        Assert.Equal(1, panel.Loads);
    }

    [Fact]
    public void ColoursGoByTheNamesOfThePalette()
    {
        _files["palette.json"] = """{ "lime": "#CDF22B" }""";
        _files["bar.prefab"] =
            """{ "components": [{ "type": "Gauge", "Color": "lime" }], "children": [{ "components": [{ "type": "Gauge", "Color": "lime 50%" }] }] }""";
        _files["wrong.prefab"] = """{ "components": [{ "type": "Gauge", "Color": "line" }] }""";
        var library = new ContentLibrary(new TypeCatalog(typeof(ContentTests).Assembly), _files);
        var bar = library.Load<SceneObject>("bar.prefab");

        var full = Color.FromBytes(0xCD, 0xF2, 0x2B);
        Assert.Equal([full, full.WithAlpha(0.5f)], bar.GetComponentsInChildren<Gauge>(true).Select(gauge => gauge.Color));
        Assert.Contains(
            "there is no colour \"line\"; did you mean \"lime\"?",
            Assert.Throws<ContentException>(() => library.Load<SceneObject>("wrong.prefab")).Message);
    }

    [Fact]
    public void AProcessWithoutAWindowNeedsNoPictures()
    {
        _files["rows.asset"] = """{ "type": "RowDb", "Icon": "icon.png", "Rows": [{}] }""";
        Assert.Throws<ContentException>(() => Library().Load<RowDb>("rows.asset"));

        var rows = new ContentLibrary(new TypeCatalog(typeof(ContentTests).Assembly),
            _files)
        { HasPictures = false }.Load<RowDb>("rows.asset");
        Assert.Equal((null, 1), (rows.Icon, rows.Rows.Length));
    }

    [Theory]
    [InlineData("""{ "components": [ { "type": "Gauge", "Widht": 2 } ] }""",
        "bad.prefab(2): bad (Gauge): Widht: there is no field \"Widht\"; did you mean \"Width\"?")]
    [InlineData("""{ "components": [ { "type": "Guage" } ] }""",
        "bad.prefab(2): bad: components: there is no class \"Guage\"; did you mean \"Gauge\"?")]
    [InlineData("""{ "id": "one", "components": [ { "type": "Panel", "PlayerGauge": "#onne" } ] }""",
        "bad.prefab(2): one (Panel): PlayerGauge: no object of this file has the id \"onne\"; did you mean \"one\"?")]
    [InlineData("""{ "id": "one", "components": [ { "type": "Panel", "PlayerGauge": "#one" } ] }""",
        "bad.prefab(2): one (Panel): PlayerGauge: \"one\" has no component Gauge")]
    [InlineData("""{ "components": [ { "type": "Panel", "Marker": "makrer.prefab" } ] }""",
        "bad.prefab(2): bad (Panel): Marker: there is no file \"makrer.prefab\"; did you mean \"marker.prefab\"?")]
    [InlineData("""{ "components": [ { "type": "Panel", "PlayerGauge": "marker.prefab" } ] }""",
        "bad.prefab(2): bad (Panel): PlayerGauge: \"marker.prefab\" holds a template without it (Transform), not the wanted Gauge")]
    [InlineData("""{ "components": [ { "type": "Panel", "_rows": [ {}, { "Count": 1.5 } ] } ] }""",
        "bad.prefab(2): bad (Panel): _rows[1].Count: wants a whole number, not 1.5")]
    [InlineData("""{ "children": [ { "name": "A", "children": [ { "name": "B", "postion": [1, 2, 3] } ] } ] }""",
        "bad.prefab(2): bad/A/B: postion: there is no field \"postion\"; did you mean \"position\"?")]
    [InlineData("""{ "rect": { "anchorMin": [0] } }""", "bad.prefab(2): bad: rect.anchorMin: wants [x, y], not a list")]
    [InlineData("""{ "use": "bad.prefab" }""", "bad.prefab(2): use: a template can't use itself")]
    [InlineData("""{ "name": "A", "name": "B" }""", "bad.prefab(2): \"name\" stands twice in one object.")]
    public void AMistakeNamesFileObjectAndField(string text, string message)
    {
        _files["marker.prefab"] = "{}";
        _files["bad.prefab"] = "\n" + text;
        var problem = Assert.Single(Assert.Throws<ContentException>(() => Library().Load<SceneObject>("bad.prefab")).Problems);
        Assert.Equal(message, problem.ToString());
    }

    /// <summary>As some editors save it.</summary>
    [Fact]
    public void AFileInAnotherEncodingIsAMistakeInItsLine() => Assert.Equal(
        1, Assert.Throws<JsonException>(() => ContentNode.Parse(Encoding.Latin1.GetBytes("{\n\"title\": \"Hände\" }"))).LineNumber);

    [Fact]
    public void OneRunFindsTheMistakesOfAllFilesAndNamesWithoutAFile()
    {
        _files["a.prefab"] = """{ "components": [ { "type": "Gauge", "Width": "wide", "Style": "Square" } ] }""";
        _files["b.asset"] = """{ "type": "RowDb", "Next": "c.asset", "IconName": "gone.prefab" }""";
        _files["c.asset"] = """{ "type": "RowDb", "Next": "b.asset", "Rows": [ { "Count": 3 } ], "Prices": { "x": 4 } }""";
        _files["d.asset"] = "{ \"type\": \"RowDb\",\n \"Rows\": [ }";
        var library = Library();

        var problems = library.Check().Select(problem => problem.ToString()).ToArray();

        Assert.Equal(4, problems.Length);
        Assert.Equal("a.prefab(1): a (Gauge): Width: wants a number, not \"wide\"", problems[0]);
        Assert.Equal("a.prefab(1): a (Gauge): Style: GaugeStyle has no \"Square\"", problems[1]);
        Assert.Equal("b.asset(1): RowDb: IconName: there is no file \"gone.prefab\"", problems[2]);
        Assert.StartsWith("d.asset(2): ", problems[3]);
        Assert.Same(library.Load<RowDb>("b.asset"), library.Load<RowDb>("c.asset").Next);
    }

    [Fact]
    public void AUsedTemplateTakesOverrides()
    {
        _files["button.prefab"] = """
            { "name": "Button", "components": [ { "type": "Panel", "Title": "ok", "PlayerGauge": "#g" } ],
              "children": [ { "id": "g", "name": "Frame", "children": [ { "name": "Label" } ], "components": [ { "type": "Gauge", "Width": 8 } ] } ] }
            """;
        _files["screen.prefab"] = """
            { "children": [ { "id": "buy", "use": "button.prefab", "name": "Buy", "components": [ { "type": "Panel", "Title": "buy" } ],
                "overrides": { "Frame": { "components": [ { "type": "Gauge", "Style": "Round" } ] }, "Frame/Label": { "active": false } } },
                { "components": [ { "type": "Panel", "PlayerGauge": "#buy/Frame" } ] } ] }
            """;

        var screen = Library().Load<SceneObject>("screen.prefab");

        var buy = screen.Transform.GetChild(0).GetComponent<Panel>()!;
        Assert.Equal(("Buy", "buy", 1, 1), (buy.Name, buy.Title, buy.Loads, buy.SceneObject.GetComponentsInChildren<Panel>(true).Count));
        Assert.Equal((8f, GaugeStyle.Round), (buy.PlayerGauge!.Width, buy.PlayerGauge.Style));
        Assert.False(buy.Transform.Find("Frame/Label")!.SceneObject.Active);
        Assert.Same(buy.PlayerGauge, screen.Transform.GetChild(1).GetComponent<Panel>()!.PlayerGauge);
    }

    [Fact]
    public void ASceneFileOpensWithItsRoots()
    {
        _files["Lobby3D.scene"] = """{ "roots": [ { "name": "Floor" }, { "name": "Desk", "components": [ { "type": "Gauge" } ] } ] }""";
        var scene = _runtime.Scenes.Open("Lobby3D", Library().LoadScene("lobby3d"), SceneLoadMode.Single);
        Assert.Equal(7, scene.Roots[1].GetComponent<IGauge>()!.Level);
        Assert.Equal(["Floor", "Desk"], scene.Roots.Select(root => root.Name));
    }

    /// <summary>By where it is damaged: its mark, the length of its list of files, the list itself.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(12)]
    public void ADamagedBundleIsToldAsOne(int at)
    {
        using var folder = new TemporaryFolder();
        var file = folder["words"];
        AssetBundle.Write(file, [("a.txt", "one"u8.ToArray())]);
        var bytes = File.ReadAllBytes(file);
        bytes.AsSpan(at, 5).Fill(0xFF);
        File.WriteAllBytes(file, bytes);
        Assert.Throws<InvalidDataException>(() => AssetBundle.Open(file));
        Assert.Null(AssetBundle.LoadFromFile(file));
    }
}
