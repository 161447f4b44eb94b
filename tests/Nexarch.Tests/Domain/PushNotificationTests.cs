using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Sandbox;
using Message = Nexarch.Domain.PushNotification.PushNotification;

namespace Nexarch.Tests.Domain;

public class PushNotificationTests
{
    private static readonly PushNotificationDescription Template = new(
        new PushNotificationDescriptionId("chest"),
        default,
        Option.Some(new Text("Hello NAME", new Dictionary<Locale, string> { [new Locale("de")] = "Hallo NAME" })),
        Option.Some(new Text("LEVEL", new Dictionary<Locale, string>())),
        new DetachedBundle { ["screen"] = "shop", ["count"] = 3 }.ToReadonly());

    [Fact]
    public void AMessageIsInThePlayersLanguage()
    {
        var message = Template.ToNotification(
            Option.Some(new Locale("de")),
            new Dictionary<string, string> { ["NAME"] = "Ann", ["LEVEL"] = "7" },
            new Dictionary<string, string> { ["count"] = "4" });
        Assert.Equal(("Hallo Ann", "7"), (message.Title.Value, message.Body.Value.LocKey));
        Assert.Equal(new Dictionary<string, string> { ["screen"] = "shop", ["count"] = "4" }, message.Payload);
        Assert.Equal("Hello NAME", Template.ToNotification(Option.Some(new Locale("fr"))).Title.Value);
    }

    [Fact]
    public void ADeadDeviceIsForgottenAndTheOthersHearOfIt()
    {
        var operation = new TestOperation(TestCatalog.Instance);
        var state = new PlayerState(new TestSession(new PlayerId("p")));
        state.SetPlayer(PlayerDataVersion.Initial, Player.New(operation, EventPath.Root, operation.Catalog, default));
        PushTokenId[] devices = [.. new[] { "dead", "old", "new" }.Select(token => new PushTokenId(PushTokenType.Firebase, token))];
        Array.ForEach(devices, state.Player!.PushTokenStorage.Register);
        operation.Events.Clear();

        var outbox = new PushNotificationImplementation(state);
        Assert.False(outbox.HasPendingNotifications);
        outbox.Send(Template);
        outbox.Send(Template);
        var service = new TestService();
        var services = new Dictionary<PushTokenType, IPushNotificationService> { [PushTokenType.Firebase] = service };
        outbox.ProcessNotifications(new CompositeNotificationService(services));

        Assert.Equal(["dead", "old", "new", "old", "new"], service.Called);
        Assert.Equal([new PushTokenRemoved(devices[0])], operation.Events.Select(envelope => envelope.Event));
        Assert.Throws<NexarchException>(() => outbox.ProcessNotifications(
            new CompositeNotificationService(new Dictionary<PushTokenType, IPushNotificationService>())));
    }

    [Fact]
    public void OnlyTheNewestDevicesAreKept()
    {
        var tokens = PushTokenStorage.Empty(new TestOperation(Nexarch.Domain.Model.Catalogs.Catalog.Empty),
            Nexarch.Infrastructure.Events.EventPath.Root);
        for (var device = 0; device < 25; device++) tokens.Register(new PushTokenId(PushTokenType.Firebase, $"{device}"));

        Assert.Equal(Enumerable.Range(15, 10).Select(device => $"{device}"),
            tokens.Tokens.Select(token => token.Id.DeviceRegistrationToken));
        Assert.Throws<ArgumentException>(() => tokens.Register(new PushTokenId(PushTokenType.Firebase, new string('x', 5000))));
    }

    private sealed class TestService : IPushNotificationService
    {
        public List<string> Called { get; } = [];

        public void Send(PushTokenId token, Message message)
        {
            Called.Add(token.DeviceRegistrationToken);
            if (token.DeviceRegistrationToken == "dead") throw new InvalidPushTokenException("gone");
        }
    }
}
