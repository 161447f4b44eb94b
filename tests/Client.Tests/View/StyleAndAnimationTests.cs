/*
 * Plays animations and applies styles on small prefabs written as JSON, then compares positions,
 * scales and colours. Serve offers the JSON under a file name, and GetPrefabSync builds from it
 * the template that is instantiated under the UI root. Time passes only through Runtime.Step, so
 * the expected values depend on the sum of the steps before them. The very short steps let the
 * frame in which a movement begins go by.
 */
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Tests.View;

public sealed class StyleAndAnimationTests : IDisposable
{
    /// <summary>
    /// The positions 100 and -100 are where title and button come to rest; the components find
    /// their parts through the ids behind the #.
    /// </summary>
    private const string Popup =
        """
        { "name": "Popup", "rect": { "size": [400, 300] },
          "components": [{ "type": "WindowOpenAnimation", "_rect": "#body", "_header": "#header", "_button2": "#button", "_startScale": 0.5 }],
          "children": [{ "id": "body", "rect": { "size": [400, 300] }, "children": [
            { "id": "header", "rect": { "size": [400, 40], "position": [0, 100] }, "components": [{ "type": "Text" }] },
            { "id": "button", "rect": { "size": [200, 80], "position": [0, -100] } }] }] }
        """;

    /// <summary>
    /// The two scaled parts take turns, while the faded and the moved part have one movement each.
    /// The moved one starts at 50 and rests at 10.
    /// </summary>
    private const string Row =
        """
        { "name": "Row", "rect": { "size": [400, 300] },
          "components": [{ "type": "UniversalPopupAnimation", "_delayScale": 0.1, "_startScale": [0.5, 0.5], "_durationScale": 0.2, "_rectScale": ["#first", "#second"],
            "_canvasFade": ["#faded"], "_rectMove": ["#moved"], "_fromMove": [[0, 50]] }],
          "children": [{ "id": "first" }, { "id": "second" }, { "id": "faded", "components": [{ "type": "CanvasGroup" }] }, { "id": "moved", "rect": { "position": [0, 10] } }] }
        """;

    /// <summary>
    /// State 0 gives the mark style 0 and shows the flag, state 1 gives it style 1 and hides the
    /// flag. The style of the root is not in the list and is set on its own.
    /// </summary>
    private const string Team =
        """
        { "name": "Team", "rect": { "size": [100, 100] },
          "components": [
            { "type": "Image" }, { "type": "ColorStyleComponent", "Style": "teams.asset" },
            { "type": "StateStyleComponent", "StyleComponents": ["#mark"], "Objects": ["#flag"],
              "States": [{ "Styles": [0], "ObjectsActive": [true] }, { "Styles": [1], "ObjectsActive": [false] }] }],
          "children": [
            { "id": "mark", "components": [{ "type": "Image" }, { "type": "ColorStyleComponent", "Style": "teams.asset" }] },
            { "id": "flag" }] }
        """;

    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    /// <summary>As when a popup has left the picture: nothing asks any more in the frame in which it does.</summary>
    [Fact]
    public void WhoActsInUpdatesHearsWhatAMovementEndsWith()
    {
        var (ended, heard) = (new UIMessage(), 0);
        KeyStep.Add(new SceneObject("Game"), () => heard += ended.TryGet() ? 1 : 0);
        Sequence.New().Wait(0.1f).Call(ended.Set);
        // Ten frames of 0.02 make 0.2 seconds, twice the wait. The message is asked for in each of
        // them, so a count of one means that it was neither missed nor heard twice.
        for (var frame = 0; frame < 10; frame++) _fixture.Runtime.Step(0.02);
        Assert.Equal(1, heard);
    }

    [Fact]
    public void APopupOpensAsItsTimesSay()
    {
        var popup = _fixture.Serve(("popup.prefab", Popup))
            .GetPrefabSync("popup.prefab", _fixture.UiRoot)!.Instantiate(_fixture.UiRoot.Transform);
        var (body, header, button) = (popup.Transform.Find("body")!, (RectTransform)popup.Transform.Find("body/header")!,
            (RectTransform)popup.Transform.Find("body/button")!);
        // The start values hold before any step: the title begins 54 above its place, the button
        // 18 below its own and the body at half size. Without this the popup would flash up
        // finished for a frame.
        Assert.Equal((0.5f, 154, -118), (body.LocalScale.X, header.AnchoredPosition.Y, button.AnchoredPosition.Y));
        // It stands still while the frame that opened it is still under way.
        _fixture.Runtime.Step(0.001);

        // Halfway through the slide of the title: 75 % of the way with an ease that starts fast.
        _fixture.Runtime.Step(0.199);
        Assert.Equal(1, body.LocalScale.X, 0.02f);
        // Halfway in time, a quadratic ease-out leaves (1 - 0.5)² = 0.25 of the way: 100 + 13.5 =
        // 113.5. The tolerance takes up the short first step.
        Assert.Equal(100 + (54 * 0.25f), header.AnchoredPosition.Y, 0.7f);
        Assert.InRange(button.AnchoredPosition.Y, -117, -101);
        _fixture.Runtime.Step(0.11);
        Assert.Equal((100, 1), (header.AnchoredPosition.Y, header.GetComponent<Text>()!.Alpha));
        _fixture.Runtime.Step(0.05);
        // Once at rest, no tween may be left in the runtime.
        Assert.Equal((-100, 0), (button.AnchoredPosition.Y, _fixture.Runtime.Tweens.Count));

        // Closed in the middle, it begins anew the next time.
        popup.Active = false;
        popup.Active = true;
        _fixture.Runtime.Step(0.001);
        _fixture.Runtime.Step(0.05);
        popup.Active = false;
        // Read after closing: the step that follows must not move the scale any further, and the
        // tweens must be gone rather than run on for a hidden popup.
        var scale = body.LocalScale.X;
        _fixture.Runtime.Step(0.1);
        Assert.Equal((scale, 0), (body.LocalScale.X, _fixture.Runtime.Tweens.Count));
    }

    [Fact]
    public void PartsPopUpInTurnAndTheRestComesWithTheLast()
    {
        var row = _fixture.Serve(("row.prefab", Row)).GetPrefabSync("row.prefab", _fixture.UiRoot)!.Instantiate(_fixture.UiRoot.Transform);
        _fixture.Runtime.Step(0.001);
        _fixture.Runtime.Step(0.3);
        // After 0.3 seconds the first part is done and the second is only about to leave its 0.5.
        // The fade has hardly begun either, as it goes along with the last part.
        Assert.Equal((1, 0.5f), (Scale("first"), MathF.Round(Scale("second"), 1)));
        Assert.InRange(Alpha(), 0, 0.05f);

        // Begun anew on its way, it still ends where it belongs.
        _fixture.Runtime.Step(0.1);
        Assert.InRange(Height(), 10.1f, 49.9f);
        // Called while the moved part is between 50 and 10. If the new run took the present height
        // for its goal, the part would come to rest too high; the last assertion wants 10.
        row.GetComponent<UniversalPopupAnimation>()!.Animate();
        _fixture.Runtime.Step(0.001);
        _fixture.Runtime.Step(0.51);
        Assert.Equal((1, 1, 1, 10), (Scale("first"), Scale("second"), Alpha(), Height()));

        float Scale(string part) => row.Transform.Find(part)!.LocalScale.X;
        float Alpha() => row.Transform.Find("faded")!.GetComponent<CanvasGroup>()!.Alpha;
        float Height() => ((RectTransform)row.Transform.Find("moved")!).AnchoredPosition.Y;
    }

    [Fact]
    public void OneNumberSwitchesAGroupAndAWrongOneChangesNothing()
    {
        const string teams = """{ "type": "ColorStyle", "Names": ["own", "enemy"], "Values": ["#4DB8FF", "#FF7545"] }""";
        var team = _fixture.Serve(("team.prefab", Team), ("teams.asset", teams))
            .GetPrefabSync("team.prefab", _fixture.UiRoot)!.Instantiate(_fixture.UiRoot.Transform);
        var (state, style, image) = (team.GetComponent<StateStyleComponent>()!, team.GetComponent<ColorStyleComponent>()!,
            team.GetComponent<Image>()!);
        var mark = team.Transform.Find("mark")!.GetComponent<Image>()!;
        var (own, enemy) = (Color.FromBytes(0x4D, 0xB8, 0xFF), Color.FromBytes(0xFF, 0x75, 0x45));

        state.ApplyStyle(1);
        Assert.Equal((enemy, false), (mark.Color, team.Transform.Find("flag")!.SceneObject.Active));
        // A gradual change does not show the flag at once. After steps of 0.31 seconds in all,
        // more than the 0.2 asked for, both colour and flag have arrived.
        state.To(0, 0.2f);
        Assert.False(team.Transform.Find("flag")!.SceneObject.Active);
        _fixture.Runtime.Step(0.01);
        _fixture.Runtime.Step(0.3);
        Assert.Equal((own, true), (mark.Color, team.Transform.Find("flag")!.SceneObject.Active));

        style.ApplyStyle("enemy");
        // Only 0 and 1 exist, so 2 is logged and the colour stays. An unknown name, as below, is
        // logged too but sets the default colour.
        style.ApplyStyle(2);
        Assert.Equal(enemy, image.Color);
        style.ApplyStyle("nobody");
        Assert.Equal(default, image.Color);
        Assert.Equal(["Style teams.asset have no substyle with id 2", "Wrong style name nobody"], _fixture.Errors);
    }

    /// <summary>
    /// A material may name its colour either way. Each run gives it just one of the two, and the
    /// component has to find out which.
    /// </summary>
    [Theory]
    [InlineData("_BaseColor")]
    [InlineData("_Color")]
    public void AMeshIsColouredByTheValueThatItsMaterialHas(string property)
    {
        var shared = new Material("unlit");
        shared.Properties.SetColor(NameId.Of(property), Color.White);
        var renderer = new SceneObject("Mesh").AddComponent<MeshRenderer>();
        renderer.SharedMaterial = shared;

        renderer.AddComponent<Color3DStyleComponent>().ApplyStyle(Color.Black);

        Assert.Equal(Color.Black, renderer.Material!.Properties.GetColor(NameId.Of(property)));
        // The colour goes into the material of this renderer alone; if the shared one changed,
        // other meshes that use it would turn black too.
        Assert.Equal(Color.White, shared.Properties.GetColor(NameId.Of(property)));
    }
}
