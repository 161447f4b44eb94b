using Client.Support;
using Client.Testing;
using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Startup;
using VX.NativeServices;

namespace Client.Tests;

public sealed class DeletionWishTests : IDisposable
{
    public DeletionWishTests() => LocalizationWrapper.Localization = new Localization(
        new LocalizationSettings(), new TextTable("key,names,English\nx,,x\n"), PrefsDataProvider.InMemory().CommonData, "English");

    public void Dispose() => LocalizationWrapper.Localization = null;

    [Fact]
    public void WhoIsAskedWhetherHeIsSureCanSaySoByAskingAgain()
    {
        using var runtime = new Runtime();
        using var bridge = new LocalBridge(runtime.MainThread);
        var operators = new Operators();
        new LocalSupport(bridge, new ScriptedSheet(), null, key => key) { Helpers = operators }.Add();
        using var services = new JniDispatcher(bridge);
        var support = new ZendeskWrapper(
            new Zendesk(services), new ZendeskSettingsPreset { ZendeskUrl = "url", ApplicationId = "app", OauthClientId = "client" },
            new PlatformManagement(services, runtime).Messaging, new ShareApi(services), new StoredPreferences(), () => "key");
        support.Initialize();
        support.SetUserIdentity("7");

        Assert.Equal((1, 1), (Ask(), Ask()));
        operators.Answer = "Are you sure?";
        Assert.Equal(2, Ask());

        int Ask()
        {
            var asked = support.DeleteAccount();
            Waiting.Until(() => asked.IsCompleted, () => runtime.Step(0.01));
            Assert.True(asked.Result);
            return operators.Heard;
        }
    }

    private sealed class Operators : IHelpers
    {
        public int Heard { get; private set; }

        public string? Answer { get; set; }

        public Task<bool> Ask(string id, string subject, string text)
        {
            Heard++;
            return Task.FromResult(true);
        }

        public IEnumerable<string> FindAnswers(string id) => Answer is null ? [] : [Answer];
    }
}
