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

    private readonly TharnStatWidget _row;
    private readonly Text _value;

    public CreatureStatTests()
    {
        var types = new TypeCatalog(typeof(Text).Assembly, typeof(View.StateStyleComponent).Assembly, typeof(TharnStatWidget).Assembly);
        _row = new ContentLibrary(types, new TextSource { ["stat.prefab"] = Template, ["inks.asset"] = Inks })
            .Load<SceneObject>("stat.prefab").Instantiate().GetComponent<TharnStatWidget>()!;
        _value = _row.Transform.Children[^1].GetComponent<Text>()!;
    }

    [Theory]
    [InlineData(FactionType.Red, 100, 120, 0x11, 0x33)]
    [InlineData(FactionType.Blue, 120, 100, 0x22, 0x55)]
    public void ANumberOfAFamilyHasItsColourAgainAfterEachComparison(FactionType faction, int now, int next, byte compared, byte own)
    {
        _row.SetFaction(faction, null, null);
        foreach (var isPaid in (bool[])[false, true])
        {
            _row.SetValue(now, next);
            _row.SetConfirmation();
            Assert.Equal(Color.FromBytes(compared, compared, compared), _value.Color);
            _row.EndConfirmation(isPaid);
            for (var frame = 0; frame < 100; frame++) _runtime.Step(0.02);
            Assert.Equal(Color.FromBytes(own, own, own), _value.Color);
        }
    }

    [Fact]
    public void TheNumberOfTheCreatureThatWasChosenLastStays()
    {
        _row.SetValue(900, 900);
        Wait(0.5);
        _row.SetValue(1200, 1200);
        _row.SetValue(900, 900);
        Wait(0.5);
        Assert.Equal("900", _value.Value);
    }

    /// <summary>The creature's new numbers come with the answer, in the same frame.</summary>
    [Fact]
    public void TheGainOfAPaidLevelFadesWhileTheNumberSwells()
    {
        var gain = _row.Transform.Children[^2].GetComponent<Text>()!;
        _row.SetValue(100, 120);
        _row.SetConfirmation();
        Wait(0.2);
        _row.EndConfirmation(isPaid: true);
        _row.SetValue(120, 140);
        Wait(0.1);
        Assert.Equal(("+20", "120"), (gain.Value, _value.Value));
        Assert.True(gain.SceneObject.Active && gain.Alpha is > 0.1f and < 0.9f && _value.Transform.LocalScale.X > 1.01f);
        Wait(1.2);
        AssertRest("120");

        // Another creature is chosen meanwhile.
        _row.SetConfirmation();
        _row.EndConfirmation(isPaid: true);
        Wait(0.6);
        _row.SetValue(75, 80);
        Wait(0.3);
        AssertRest("75");

        void AssertRest(string number) => Assert.Equal(
            (number, false, 1, Color.FromBytes(0, 0, 0)),
            (_value.Value, gain.SceneObject.Active, _value.Transform.LocalScale.X, _value.Color));
    }

    private void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= 0.02) _runtime.Step(0.02);
    }
}
