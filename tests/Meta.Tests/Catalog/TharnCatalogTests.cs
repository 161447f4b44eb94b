namespace Tharn.Meta.Tests;

public sealed class TharnCatalogTests
{
    [Fact]
    public void The_least_content_is_a_catalog()
    {
        var catalog = TharnCatalog.CreateWithValidation(new TestCatalog().Raw(), validateOfferConditions: true);
        Assert.Equal("", string.Join(Environment.NewLine, catalog.Errors));
    }
}
