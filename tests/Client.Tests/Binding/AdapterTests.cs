/*
 * Checks the adapters, components that make a new bound property out of others. Each case puts one
 * adapter into the same small template, where it publishes its result under the alias "made", and
 * reads that result as text from what is bound to the alias. Show writes the template, loads it
 * through a ContentLibrary and returns the Text beside the adapter. Adapters that yield a value
 * are read there directly, and those that yield a list through the rows made under it.
 */
using Client.Testing;
using Engine;
using ReactiveBindings;

namespace Client.Tests.Binding;

public sealed class AdapterTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// The sources are level 4, half 2.5, share 0.3, name "Rex", price "1,250.9" and is_new, which
    /// has no value and so is false. Thus 4 / 2.5 gives 1.6, and 4 is not greater than 1250.9,
    /// which the inverse turns into True. 0.3 and 0.30000001 round to the same float and count as
    /// equal. The text price is read with its thousands comma and loses its fraction as an integer,
    /// while "Rex" is no number and gives 0.
    /// </summary>
    [Theory]
    [InlineData("ConditionAdapter", "'_condition': { '_source': 'level', '_condition': { 'condition': 'Greater', '_int': 3 } }", "True")]
    [InlineData("ConditionAdapter", "'_condition': { '_source': 'name', '_condition': { 'condition': 'Greater', 'inverse': true } }",
        "True")]
    [InlineData("ConditionAdapter", "'_condition': { '_source': 'share', '_condition': { '_float': 0.30000001 } }", "True")]
    [InlineData("MultiConditionAdapter", "'_rule': 'AllFalse', '_conditions': [{ '_source': 'is_new', '_condition': { } }]", "True")]
    [InlineData("EqualityAdapter", "'_first': 'level', '_second': 'share'", "False")]
    [InlineData("NumericComparisonAdapter", "'left': 'level', 'right': 'price', 'operator': { 'condition': 'Greater', 'inverse': true }",
        "True")]
    [InlineData("CollectionSizeAdapter", "'_collection': 'rows'", "3")]
    [InlineData("IntegerRoundAdapter", "'_source': 'half'", "2")]
    [InlineData("ToIntegerAdapter", "'_source': 'price'", "1250")]
    [InlineData("ToFloatAdapter", "'_source': 'name'", "0")]
    [InlineData("NumericOperationAdapter", "'operation': 'Division', 'operands': ['level', 'half']", "1.6")]
    [InlineData("SelectStringAdapter", "'condition': 'is_new', 'whenTrue': 'name', 'whenFalse': 'price'", "1,250.9")]
    [InlineData("StringFormatAdapter", "'_format': '{0}/{1}', '_arguments': ['level', 'name']", "4/Rex")]
    public void OneValueIsMadeOfOthers(string adapter, string fields, string result) => Assert.Equal(result, Show(adapter, fields).Value);

    /// <summary>
    /// The rows hold 1, 2 and 3. A range from offset 1 with length 5 runs past the end and is cut
    /// to what is there, "2 3", instead of failing.
    /// </summary>
    [Theory]
    [InlineData("CollectionInverseAdapter", "", "3 2 1")]
    [InlineData("CollectionRangeAdapter", ", '_offset': 1, '_length': 5", "2 3")]
    [InlineData("CollectionFilter", ", '_conditions': [{ '_key': 'n', '_condition': { 'condition': 'Less', '_int': 3 } }]", "1 2")]
    public void AListIsShownInAnotherWay(string adapter, string fields, string result)
    {
        // The applicator binds to "made", not to "rows", so what appears has gone through the
        // adapter. The row template starts inactive and serves the view as its factory.
        var shown = Show(
            adapter, "'_collection': 'rows'" + fields,
            "{ 'type': 'SimpleCollectionApplicator', '_source': 'made', '_view': '#own' }, { 'type': 'DefaultCollectionView', '_factory': '#row' }",
            "{ 'id': 'row', 'active': false, 'components': [{ 'type': 'SubViewModelFactory' }, { 'type': 'Text' }, { 'type': 'TextApplicator', '_source': 'n' }] }");
        // The object that holds the adapter has a Text but no TextApplicator in this case, so
        // going by TextApplicator picks out the rows alone.
        Assert.Equal(result,
            string.Join(' ', shown.GetComponentsInChildren<TextApplicator>().Select(row => row.GetComponent<Text>()!.Value)));
    }

    [Fact]
    public void AResultFollowsItsSources()
    {
        // No operation is named here, and the result is a sum: 4 + 2.5 at first.
        var text = Show("NumericOperationAdapter", "'operands': ['level', 'half']");
        // The new result, 10 + 2.5, is there as soon as the source is set; no frame has to pass.
        text.GetComponentInParent<ViewModel>()!.GetInteger("level").Value = 10;
        Assert.Equal("12.5", text.Value);
    }

    /// <summary>
    /// The adapter's fields, what shows the result, and any child are pasted into the template as
    /// they are. By default a TextApplicator shows the value of "made".
    /// </summary>
    private Text Show(string adapter, string fields, string shownBy = "{ 'type': 'TextApplicator', '_source': 'made' }", string child = "")
    {
        // Single quotes stand for double ones to keep the inline data readable, and all of them
        // are replaced after the parts are pasted in. An apostrophe inside a value would therefore
        // break the JSON.
        var files = new TextSource
        {
            ["screen.prefab"] = $$"""
                { "rect": {}, "components": [{ "type": "ViewModel", "_table": {
                  "level": { "type": "Integer", "value": 4 }, "half": { "type": "Float", "value": 2.5 }, "share": { "type": "Float", "value": 0.3 },
                  "name": { "type": "String", "value": "Rex" }, "price": { "type": "String", "value": "1,250.9" }, "is_new": "Boolean",
                  "rows": { "item": { "n": "Integer" }, "items": [{ "n": 1 }, { "n": 2 }, { "n": 3 }] } } }],
                  "children": [{ "id": "own", "components": [
                    { "type": "{{adapter}}", "_alias": "made", {{fields}} }, { "type": "Text" }, {{shownBy}}], "children": [{{child}}] }] }
                """.Replace('\'', '"'),
        };
        return new ContentLibrary(_fixture.Types, files).Load<SceneObject>("screen.prefab").Instantiate(_fixture.UiRoot.Transform)
            .GetComponentInChildren<Text>()!;
    }
}
