/*
 * Checks that a tab bar built from a prefab template reports each press by the tab's index. The
 * test serves the JSON through a ScreenFixture, instantiates it under the UI root and listens to
 * Chosen while it invokes the buttons' Clicked events directly.
 */
using Client.Kit;
using Client.Testing;

namespace Client.Tests.View;

public sealed class TabBarTests
{
    private const string Template =
        """
        { "name": "Tabs", "components": [{ "type": "TabBar" }], "children": [
          { "id": "one", "components": [{ "type": "TabWidget", "Button": "#one", "_look": "#one" }, { "type": "Button" }, { "type": "StateStyleComponent", "States": [{}, {}] }] },
          { "id": "two", "components": [{ "type": "TabWidget", "Button": "#two", "_look": "#two" }, { "type": "Button" }, { "type": "StateStyleComponent", "States": [{}, {}] }] } ] }
        """;

    /// <summary>Long lists scroll away from where their tab has led.</summary>
    [Fact]
    public void TheMarkedTabCanBePressedAgain()
    {
        using var fixture = new ScreenFixture();
        var tabs = fixture.Serve(("tabs.prefab", Template)).GetPrefabSync("tabs.prefab", fixture.UiRoot)!
            .Instantiate(fixture.UiRoot.Transform).GetComponent<TabBar>()!;
        var chosen = new List<int>();
        tabs.Chosen.AddListener(chosen.Add);
        // The second 1 presses the tab that is already marked; a bar that swallowed it would
        // report [1, 0].
        foreach (var tab in (int[])[1, 1, 0]) tabs.Tabs[tab].Button.Clicked.Invoke();
        Assert.Equal([1, 1, 0], chosen);
    }
}
