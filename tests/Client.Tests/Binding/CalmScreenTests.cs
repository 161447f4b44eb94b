/*
 * Guards the cost of long lists: a frame without changes must allocate nothing and touch no text,
 * and a scrolled list must hold views only for the rows near its window. Both tests use Show,
 * which builds a scroll view of 400 by 400 over 200 rows of 90 and takes the applicator under test
 * as a piece of JSON. The scrolling test then moves the list by index and by position, steps a
 * frame, and compares the numbers in view.
 */
using Client.Testing;
using Engine;
using ReactiveBindings;

namespace Client.Tests.Binding;

public sealed class CalmScreenTests : IDisposable
{
    private const int Items = 200;

    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void AFrameInWhichNothingChangedCostsNothing()
    {
        var (list, _) = Show("""{ "type": "CachedCollectionApplicator", "_source": "rows", "_view": "#list" }""");
        var rows = list.GetComponentInParent<ViewModel>()!.GetMutableCollection("rows");
        // The properties are fetched ahead, so that looking them up doesn't count as an allocation
        // of the measured frames.
        var numbers = Enumerable.Range(0, Items).Select(index => rows.GetItem(index)!.GetInteger("n")).ToArray();
        var texts = list.GetComponentsInChildren<Text>();
        Assert.Equal(Items, texts.Count);
        // The runtime makes things of its own when it first sees code.
        Frames(100);
        // A text's Version stands for its changes. If the sum is the same after 300 frames, no
        // text was set anew.
        var versions = texts.Sum(text => text.Version);

        // The counter covers this thread alone. It is read right around the frames; summing the
        // versions, which may allocate, happens before and after.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(300);
        var made = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.Equal((0, versions), (made, texts.Sum(text => text.Version)));

        // Presenters may write what is true each frame.
        void Frames(int count)
        {
            for (var frame = 0; frame < count; frame++)
            {
                // Each property already holds its own index, so these are writes of an equal
                // value, which must not wake any watcher.
                for (var index = 0; index < numbers.Length; index++) numbers[index].Value = index;
                _fixture.Runtime.Step(0.02);
            }
        }
    }

    /// <summary>
    /// The applicator pieces bring their own closing quote, because Show's caller opens it and some
    /// cases add fields after it. In the first case a ColumnLayout on the content places the rows;
    /// in the others the applicator does so by its own "_layout". The axis is 0 for horizontal and
    /// 1 for vertical, and serves as an index into vectors.
    /// </summary>
    [Theory]
    [InlineData("ScrollCollectionApplicator\"", "ColumnLayout", 1)]
    [InlineData("ScrollLayoutCollectionApplicator\", \"_layout\": { \"Axis\": \"Vertical\", \"Spacing\": 10 }", "", 1)]
    [InlineData("ScrollLayoutCollectionApplicator\", \"_layout\": { \"Axis\": \"Horizontal\", \"Spacing\": 10 }", "", 0)]
    public void ALongListHasViewsOnlyForWhatIsSeen(string applicator, string layout, int axis)
    {
        var contentParts = layout.Length == 0
            ? ""
            : $$"""{ "type": "{{layout}}", "Spacing": 10, "ControlsHeight": false, "ControlsWidth": false }""";
        var (list, content) = Show($$"""{ "type": "{{applicator}}, "_source": "rows", "_view": "#list", "_sizeProperty": "size" }""",
            contentParts);
        _fixture.Runtime.Step(0.02);
        // With the spacing of 10 a row takes 100, so four rows fill the window of 400. Row 4
        // begins exactly at its edge and has a view too.
        Assert.Equal("0 1 2 3 4", Seen(content));

        // Both kinds of applicator are reached through LongCollectionApplicator. The focused row
        // must end up at the start of the window, as the corner shows below.
        list.GetComponent<LongCollectionApplicator>()!.FocusAtIndex(100, 0);
        _fixture.Runtime.Step(0.02);
        Assert.Contains("100 101 102 103", Seen(content));
        // Seven leaves a little room beyond the four or five rows in view, but far less than the
        // 200 items. Views of the rows left behind must be gone or in use again.
        Assert.True(content.GetComponentsInChildren<TextApplicator>().Count <= 7);
        var row = content.GetComponentsInChildren<TextApplicator>().Single(text => text.GetComponent<Text>()!.Value == "100").Rect!;
        var window = list.Rect!;
        // The upper left corner of row 100, taken into the window's space. Y grows upwards, so a
        // vertical list compares the upper edges and a horizontal one the left edges, to within
        // half a unit.
        var corner = window.InverseTransformPoint(row.TransformPoint(new System.Numerics.Vector3(row.Min.X, row.Max.Y, 0)));
        Assert.Equal(axis == 0 ? window.Min.X : window.Max.Y, corner[axis], 0.5f);

        // A hand that scrolls leaves some of them in view.
        foreach (var (gone, seen) in ((float, string)[])[(0, "0 1 2 3 4"), (3.5f, "3 4 5 6 7"), (1.5f, "1 2 3 4 5")])
        {
            // The position is a share of the way that the content can move, its length less the
            // window's 400. Scrolled by 3.5 rows, the window covers 350 to 750, which touches rows
            // 3 to 7. Vertically 1 is the top, hence 1 - share.
            var share = gone * 100 / (content.Size[axis] - 400);
            list.GetComponent<ScrollView>()!.NormalizedPosition = new System.Numerics.Vector2(share, 1 - share);
            _fixture.Runtime.Step(0.02);
            Assert.Equal(seen, Seen(content));
        }
    }

    /// <summary>From the upper left on.</summary>
    private static string Seen(RectTransform content) =>
        string.Join(' ',
            content.GetComponentsInChildren<TextApplicator>().Select(static row => row.GetComponent<Text>()!)
                .OrderBy(static text => text.Rect!.ScreenBounds.X - text.Rect.ScreenBounds.Y).Select(static text => text.Value));

    /// <summary>Rows of 90 in a window of 400.</summary>
    private (Component List, RectTransform Content) Show(string applicator, string contentParts = "")
    {
        // The content hangs from its upper left corner, so it grows to the right and down. The
        // view need not keep its children in list order ("_preserveOrder" is false), which is why
        // Seen sorts by place on the screen.
        var files = new TextSource
        {
            ["screen.prefab"] = $$"""
                { "rect": { "size": [800, 600] }, "components": [{ "type": "ViewModel", "_table": { "rows": { "item": { "n": "Integer", "size": "Float" } } } }],
                  "children": [{ "id": "list", "rect": { "size": [400, 400] }, "components": [
                    { "type": "ScrollView", "Content": "#content", "Movement": "Clamped" }, {{applicator}}, { "type": "DefaultCollectionView", "_factory": "#row", "_preserveOrder": false }],
                    "children": [{ "id": "content", "rect": { "anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1], "size": [400, 400] }, "components": [{{contentParts}}], "children": [
                      { "id": "row", "active": false, "rect": { "size": [90, 90] }, "components": [{ "type": "SubViewModelFactory" }, { "type": "Text" }, { "type": "TextApplicator", "_source": "n" }] }] }] }] }
                """,
        };
        var screen = new ContentLibrary(_fixture.Types, files).Load<SceneObject>("screen.prefab").Instantiate(_fixture.UiRoot.Transform);
        // The applicator reads a row's length from "size" through "_sizeProperty", so it must
        // agree with the 90 of the row template.
        screen.GetComponent<ViewModel>()!.GetMutableCollection("rows").Fill(Items, static (row, index) =>
        {
            row.GetInteger("n").Value = index;
            row.GetFloat("size").Value = 90;
        });
        var list = screen.GetComponentInChildren<ScrollView>()!;
        return (list, list.Content!);
    }
}
