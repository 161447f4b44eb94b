using System.Text.Json;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Players;

namespace Tharnfall.Tests;

public sealed class RecordedEventsTests
{
    [Fact]
    public void AMovementIsWrittenWithWhatThePlayerHadBefore()
    {
        using var folder = new TemporaryFolder();
        var hard = Currency.ValueOf("hard");
        var movement = new ResourceMovement(
            new PlayerId("rex"), "event", new ResourceMovementTransaction("shop"), new Dictionary<Currency, ResourceMovement.MoneyAmount>
            {
                [hard] = new(30, 10),
            }, hard, Currency.ValueOf("soft"));
        movement.TrackIncome(new Resource("module", "barrel", ItemId.ValueOf(7), "range 5"));
        using (var events = new RecordedEvents(folder.Path, "backend")) events.RegisterActions([movement]);

        var line = File.ReadAllText(Assert.Single(Directory.GetFiles(folder.Path, "*", SearchOption.AllDirectories)));
        var told = JsonDocument.Parse(line).RootElement.GetProperty("properties");
        Assert.Equal(
            "30 10 7 range 5",
            string.Join(' ', new[] { "hard_context", "hard_context_paid", "content_id", "equip_stats" }.Select(name => told.GetProperty(name))));
    }
}
