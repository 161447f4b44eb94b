/*
 * Reads a news item through its typed view, which takes values from a bundle of attributes under
 * lower-case keys and gives a default where the bundle lacks one.
 */
using Client.Content;
using Nexarch.Domain.Model.News;

namespace Client.Tests.Content;

public sealed class NewsDataTests
{
    [Fact]
    public void AnItemHasWhatItsAttributesSayAndIsOffOtherwise()
    {
        // DateTimeOffset compares by instant, so 11:00 at offset zero would also equal this.
        var finish = new DateTimeOffset(2027, 1, 3, 12, 0, 0, TimeSpan.FromHours(1));
        var attributes = new Dictionary<BundlePath, BundleValue>
        {
            ["bodypopup"] = "Hail", ["finishtime"] = finish, ["viewperiod"] = TimeSpan.FromHours(2), ["uiorder"] = 3,
        };

        var news = new NewsData(new NewsItem(new NewsItemId("winter"), new ReadonlyBundle(attributes, copyOnWrite: false)));

        Assert.Equal(("winter", "Hail", 3), (news.Id, news.DescriptionPopup, news.UiOrder));
        Assert.Equal((finish, TimeSpan.FromHours(2)), (news.FinishTime, news.ViewPeriod));
        Assert.Equal((false, default, null), (news.IsEnabled, news.StartTime, news.Link));
    }
}
