/*
 * Checks when the consent sheet is due, which words it shows, and which host addresses a publisher
 * account accepts. Each test builds a LocalConsent through Open, which ties the fixture's scripted
 * sheet to a chosen country, fresh preferences and a small table of texts. The answers come as
 * tasks, and the sheet's record shows what the person was asked.
 */
using Engine;
using VX.NativeServices;

namespace Device.Tests;

public sealed class ConsentTests() : DeviceFixture(0)
{
    [Theory]
    [InlineData("DE", true, AgreementReason.Initial)]
    [InlineData("", true, AgreementReason.Initial)]
    [InlineData("US", true, AgreementReason.None)]
    [InlineData("US", false, AgreementReason.Initial)]
    public async Task SomeAgreementsAreOnlyForTheUnion(string country, bool isOnlyForEU, AgreementReason reason)
    {
        var answer = Open(country).ShouldShowAgreement(new PublisherAccount("", "", null, isOnlyForEU));
        // Until steps the runtime between its looks at the task; a bare await would not step it.
        Until(() => answer.IsCompleted);
        Assert.Equal(reason, await answer);
    }

    /// <summary>
    /// German has only "tos.header" in its table, so the title is translated while the text stays
    /// its own key. French has no table, so the title stays a key, but the given page replaces the
    /// text.
    /// </summary>
    [Theory]
    [InlineData("de-DE", null, "Bedingungen", "device.agreement.text")]
    [InlineData("fr-FR", "Our own words", "tos.header", "Our own words")]
    public async Task AnAgreementHasTheLanguageAndTheWordsThatTheSettingsWant(string language, string? page, string title, string text)
    {
        Assert.True(await Open("DE").ShowAgreement(new AgreementWindow { Language = language, Page = page, Background = Color.Red }));
        var asked = Sheet.Asked.Single();
        Assert.Equal((title, text, Color.Red), (asked.Title, asked.Text, asked.Background));
    }

    [Theory]
    [InlineData("", null)]
    [InlineData("https://example.org/sdk", null)]
    [InlineData("somewhere", "[OstrelConfig]. OverrideOstrelHost has an invalid host name. Preset local, host somewhere")]
    public void APublisherIsNotCalledAtAnAddressThatIsNone(string host, string? problem) =>
        Assert.Equal(problem, Record.Exception(() => new PublisherAccount("", "", host, false) { PresetId = "local" }.Check())?.Message);

    private LocalConsent Open(string country) =>
        new(Sheet, new StoredPreferences(), DeviceQuestions.Agreement, key => key, (_, _, _) => { })
        {
            Country = country,
            FindTexts = culture => culture == "de-DE" ? new Dictionary<string, string> { ["tos.header"] = "Bedingungen" } : null,
        };
}
