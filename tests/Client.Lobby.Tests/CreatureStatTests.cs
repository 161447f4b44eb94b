using Engine;
using Tharn.Content;

namespace Client.Lobby.Tests;

public sealed class CreatureStatTests : IDisposable
{
    private const string Template = """
        { "id": "row", "rect": { "size": [300, 30] },
          "components": [{ "type": "TharnStatWidget", "_currentValue": "#value", "_deltaValue": "#delta", "_color": "#row", "_icon": "#icon" },
            { "type": "StateStyleComponent", "StyleComponents": ["#value"],
              "States": [{ "Styles": [0] }, { "Styles": [1] }, { "Styles": [2] }, { "Styles": [3] }, { "Styles": [4] }, { "Styles": [5] }] }],
          "children": [{ "id": "icon", "components": [{ "type": "Image" }] }, { "id": "delta", "active": false, "components": [{ "type": "Text" }] },
            { "id": "value", "components": [{ "type": "Text" }, { "type": "ColorStyleComponent", "Style": "inks.asset" }] }] }
        """;

    private const string Inks = """
        { "type": "ColorStyle", "Names": ["plain", "up", "down", "red", "green", "blue"],
          "Values": ["#000000", "#111111", "#222222", "#333333", "#444444", "#555555"] }
        """;

    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData(FactionType.Red, 100, 120, 0x11, 0x33)]
    [InlineData(FactionType.Blue, 120, 100, 0x22, 0x55)]
    public void ANumberOfAFamilyHasItsColourAgainAfterEachComparison(FactionType faction, int now, int next, byte compared, byte own)
    {
        var types = new TypeCatalog(typeof(Text).Assembly, typeof(View.StateStyleComponent).Assembly, typeof(TharnStatWidget).Assembly);
        var row = new ContentLibrary(types, new TextSource { ["stat.prefab"] = Template, ["inks.asset"] = Inks })
            .Load<SceneObject>("stat.prefab").Instantiate().GetComponent<TharnStatWidget>()!;
        var value = row.Transform.Children[^1].GetComponent<Text>()!;
        row.SetFaction(faction, null, null);
        foreach (var isPaid in (bool[])[false, true])
        {
            row.SetValue(now, next);
            row.SetConfirmation();
            Assert.Equal(Color.FromBytes(compared, compared, compared), value.Color);
            row.EndConfirmation(isPaid);
            for (var frame = 0; frame < 100; frame++) _runtime.Step(0.02);
            Assert.Equal(Color.FromBytes(own, own, own), value.Color);
        }
    }
}
