/*
 * Checks the messages that ContentLibrary.Check gives for templates whose bindings don't fit their
 * view model. Screen and Row are a matching pair without mistakes. Each case swaps one piece of
 * Screen for another, serves both as files, and looks for the expected message among all problems
 * found. Nothing is instantiated: the check works from the files alone.
 */
using Client.Testing;
using Engine;

namespace Client.Tests.Binding;

/// <summary>What is wrong with a bound template is said when its file is read, not when a player misses something.</summary>
public sealed class BindingCheckTests : IDisposable
{
    /// <summary>
    /// The line breaks count: the Title object stands on the fourth line, and the expected messages
    /// begin with "screen.prefab(4)". The table declares what the children bind to, and the list
    /// takes its rows from another file.
    /// </summary>
    private const string Screen =
        """
        { "name": "Screen", "rect": {},
          "components": [{ "type": "ViewModel", "_table": { "title": "String", "level": "Integer", "close": "Event", "rows": { "item": { "name": "String" } } } }],
          "children": [
            { "name": "Title", "components": [{ "type": "Text" }, { "type": "TextApplicator", "_source": "title" }] },
            { "name": "Close", "components": [{ "type": "Button" }, { "type": "ButtonCommand", "_target": "close" }] },
            { "name": "Rows", "components": [
                { "type": "CachedCollectionApplicator", "_source": "rows", "_view": "#rows", "_key": "name" },
                { "type": "DefaultCollectionView", "_factory": "row.prefab" }], "id": "rows" }] }
        """;

    /// <summary>
    /// Its source is written out with name and type. The row has no view model with a table of its
    /// own, so "name" can only be found among the item properties that the list in Screen declares.
    /// </summary>
    private const string Row =
        """
        { "name": "Row", "rect": {}, "components": [{ "type": "SubViewModelFactory" }, { "type": "Text" },
          { "type": "TextApplicator", "_source": { "_propertyName": "name", "_propertyType": "String" } }] }
        """;

    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// Each case gives the piece to replace, what takes its place, and part of the message. The
    /// first piece must match Screen to the letter, or the template stays as it was. In the first
    /// case the table is misspelt, not the binding, so the hint offers "titel". Null means that no
    /// problem may be told, as with a MappingViewModel beside the ViewModel.
    /// </summary>
    [Theory]
    [InlineData("\"title\": \"String\"", "\"titel\": \"String\"",
        "screen.prefab(4): Screen/Title (TextApplicator): _source: no view model has a property \"title\"; did you mean \"titel\"?")]
    [InlineData("\"_source\": \"title\"", "\"_source\": \"\"",
        "screen.prefab(4): Screen/Title (TextApplicator): _source: names no property")]
    [InlineData("\"_target\": \"close\"", "\"_target\": \"level\"",
        "Close (ButtonCommand): _target: \"level\" is of type Integer, not Event")]
    [InlineData("\"_key\": \"name\"", "\"_key\": \"nam\"",
        "Rows (CachedCollectionApplicator): _key: the items have no \"nam\"; did you mean \"name\"?")]
    [InlineData("{ \"name\": \"String\" }", "{ \"label\": \"String\" }",
        "Rows (DefaultCollectionView): Row: _source: no view model has a property \"name\"")]
    [InlineData("{ \"type\": \"ViewModel\"", "{ \"type\": \"MappingViewModel\" }, { \"type\": \"ViewModel\"", null)]
    [InlineData("\"level\": \"Integer\"", "\"level\": \"Number\"", "Screen (ViewModel): _table.level: PropertyType has no \"Number\"")]
    public void AMistakeIsNamedWithItsPlace(string right, string wrong, string? told)
    {
        var files = new TextSource { ["screen.prefab"] = Screen.Replace(right, wrong), ["row.prefab"] = Row };
        // One change can raise several problems: renaming the item property to "label" breaks the
        // key of the list as well as the row. They are joined, and the expected text only has to
        // be among them.
        var problems = string.Join('\n', new ContentLibrary(_fixture.Types, files).Check());
        if (told is null) Assert.Equal("", problems);
        else Assert.Contains(told, problems);
    }
}
