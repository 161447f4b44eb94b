using Client.Screens;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class SettingsTests
{
    /// <summary>Whoever runs the game may have only one of them.</summary>
    [Theory]
    [InlineData("meta_TermsOfServiceUrl", true)]
    [InlineData("meta_PrivacyPolicyUrl", false)]
    public void EachLegalPageThatThereIsCanBeRead(string link, bool isTerms)
    {
        using var place = new PlaceFixture<LobbyViewState>(
            new TestCatalog().Set(link, "https://legal.example"), static args => new LobbyViewState(args, null, false));
        var view = (SettingsView)place.Told<ISettingsWindow>(nameof(ISettingsWindow.Initialize))![0]!;
        Assert.Equal((isTerms, !isTerms), (view.HasTermsOfService, view.HasPrivacyPolicy));
    }
}
