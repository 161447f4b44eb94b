/*
 * Opens one profile window through WindowView, as a screen would be opened, and checks the traffic
 * between its view model and its controls in both directions. The constructor loads, waits a frame
 * and shows the window, so a test starts with a bound screen. Tests then either set properties and
 * look at the objects, or work the controls and read the properties. Disposal also counts as a
 * check: any error that the fixture gathered fails the test.
 */
using Client.Testing;
using Client.View;
using Engine;
using ReactiveBindings;

namespace Client.Tests.Binding;

/// <summary>A whole screen made of a template and its view model.</summary>
public sealed class BoundScreenTests : IDisposable
{
    /// <summary>
    /// Every object binds by property path to the table at the top. "player/name" has two users, a
    /// text and an input field, and the list starts with one medal whose count is 7. The medal
    /// template is an inactive child that the view uses as its factory.
    /// </summary>
    private const string Profile =
        """
        { "name": "Profile", "rect": { "size": [800, 600] },
          "components": [{ "type": "ViewModel", "_table": {
            "player/name": "String", "player/level": { "type": "Integer", "value": 3 }, "is_new": "Boolean", "volume": "Float", "event/rename": "Event",
            "medals": { "item": { "medal/count": "Integer", "is_rare": "Boolean" }, "items": [{ "medal/count": 7 }] } } }],
          "children": [
            { "name": "Name", "components": [{ "type": "Text" }, { "type": "TextApplicator", "_source": "player/name" }] },
            { "name": "Level", "components": [{ "type": "Text" }, { "type": "TextApplicator", "_source": "player/level" }] },
            { "name": "New", "components": [{ "type": "ActivationApplicator", "_source": "is_new" }] },
            { "name": "Field", "components": [{ "type": "InputField" }, { "type": "InputFieldBound", "_source": "player/name" }] },
            { "name": "Volume", "components": [{ "type": "Slider" }, { "type": "SliderBound", "_source": "volume" }] },
            { "name": "Rename", "components": [{ "type": "Button" }, { "type": "ButtonCommand", "_target": "event/rename" }] },
            { "name": "Medals", "components": [
                { "type": "CachedCollectionApplicator", "_source": "medals", "_view": "#medals" },
                { "type": "DefaultCollectionView", "_factory": "#medal" }], "id": "medals",
              "children": [{ "id": "medal", "name": "Medal", "active": false, "components": [{ "type": "SubViewModelFactory" }], "children": [
                { "name": "Count", "components": [{ "type": "Text" }, { "type": "TextApplicator", "_source": "medal/count" }] },
                { "name": "Rare", "components": [{ "type": "ActivationApplicator", "_source": "is_rare" }] }] }] }] }
        """;

    private readonly ScreenFixture _fixture = new();
    private readonly WindowView _window;
    private readonly IViewModel _profile;

    public BoundScreenTests()
    {
        _window = new WindowView(_fixture.Serve(("profile.prefab", Profile)), _fixture, "profile.prefab", true);
        // The window is not asked for its view model until a frame has passed and IsReady holds.
        _fixture.Runtime.Step(0.02);
        Assert.True(_window.IsReady);
        _profile = _window.ViewModel!;
        _window.Show();
    }

    /// <summary>
    /// Looked up anew on each use. The template's root, "Profile", lies inside another object of
    /// the same name under the UI root.
    /// </summary>
    private Transform Root => _fixture.UiRoot.Transform.Find("Profile/Profile")!;

    /// <summary>
    /// The shown counts in the order of the objects, which is how the tests see the order of the
    /// list.
    /// </summary>
    private IEnumerable<string> Medals =>
        Root.Find("Medals")!.GetComponentsInChildren<TextApplicator>().Select(medal => medal.GetComponent<Text>()!.Value);

    public void Dispose()
    {
        _window.Dispose();
        // Two seconds go by so that whatever the window still does after its disposal can finish,
        // or fail, while the fixture is there to note it.
        _fixture.Runtime.Step(2);
        // The errors are copied before the fixture goes and judged after it, so that a failing
        // assertion can't skip its disposal.
        var errors = _fixture.Errors.ToArray();
        _fixture.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void WhatAPlayerTypedIsShownAsItIs()
    {
        // A leading @ and a tag could both mean something in a text. In what a player typed they
        // must stay plain characters: the text is shown unchanged and HasTags is false.
        _profile.GetString("player/name").Value = "@common.yes <b>";
        Assert.Equal("@common.yes <b>", Find<Text>("Name").Value);
        Assert.False(Find<Text>("Name").HasTags);
        Assert.Equal("3", Find<Text>("Level").Value);
    }

    [Fact]
    public void AnObjectThatSwitchedItselfOffComesBack()
    {
        // The applicator sits on the very object that it switches off. It has to go on listening
        // while that object is inactive, or nothing could bring it back.
        Assert.False(Root.Find("New")!.SceneObject.Active);
        _profile.GetBoolean("is_new").Value = true;
        Assert.True(Root.Find("New")!.SceneObject.Active);
    }

    [Fact]
    public void ControlsWriteBack()
    {
        var renames = 0;
        using var token = _profile.GetEvent("event/rename").Subscribe(() => renames++);
        Find<Button>("Rename").Click();
        Assert.Equal(1, renames);

        // A slider writes to its property at once, unlike the input field below.
        Find<Slider>("Volume").Value = 0.5f;
        Assert.Equal(0.5f, _profile.GetFloat("volume").Value);

        _profile.GetString("player/name").Value = "Rex";
        var field = Find<InputField>("Field");
        field.Select();
        // While the field is selected, the typed text stays in the field and the property keeps
        // "Rex". Only leaving the field writes "Dino" back.
        field.Value = "Dino";
        Assert.Equal("Rex", _profile.GetString("player/name").Value);
        field.OnDeselect();
        Assert.Equal("Dino", _profile.GetString("player/name").Value);
    }

    [Fact]
    public void AListKeepsTheViewsOfItemsThatStay()
    {
        Assert.Equal(["7"], Medals);
        var medals = _profile.GetMutableCollection("medals");
        var first = Root.Find("Medals")!.GetChild(0);

        // Two items go in before the 7. The first keeps the default 0, the second is set to 5, and
        // Notify then brings the change to the view.
        medals.Insert(0, 2);
        medals.GetItem(1)!.GetInteger("medal/count").Value = 5;
        medals.Notify();
        Assert.Equal(["0", "5", "7"], Medals);
        // The view of the 7 has moved from place 0 to place 2 but is the same object, so whatever
        // state it had is kept.
        Assert.Same(first, Root.Find("Medals")!.GetChild(2));

        medals.Remove(0, 2);
        medals.Notify();
        Assert.Equal(["7"], Medals);
    }

    [Fact]
    public void AUsedViewForgetsItsLastItem()
    {
        var medals = _profile.GetMutableCollection("medals");
        // Fill replaces the items and needs no Notify. The empty callback leaves the new medal at
        // its defaults, so "Rare" is off.
        medals.Fill(1, static (_, _) => { });
        Assert.False(Root.Find("Medals")!.GetChild(0).Find("Rare")!.SceneObject.Active);
        // The view shown for this medal must follow the new item, although "Rare" had switched
        // itself off for the one before.
        medals.Fill(1, static (medal, _) => medal.GetBoolean("is_rare").Value = true);
        Assert.True(Root.Find("Medals")!.GetChild(0).Find("Rare")!.SceneObject.Active);
    }

    private T Find<T>(string name) where T : Component => Root.Find(name)!.GetComponent<T>()!;
}
