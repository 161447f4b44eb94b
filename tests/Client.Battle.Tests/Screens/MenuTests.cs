using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Battle.Tests;

/// <summary>The settings and the dialogs, in the game's own templates and texts.</summary>
public sealed class MenuTests : IDisposable, IOutside, ICompensationLink
{
    private readonly HudFixture _fixture = new();
    private readonly ICommonData _stored = PrefsDataProvider.InMemory().CommonData;
    private readonly List<string> _opened = [];
    private string _link = "";

    public MenuTests()
    {
        var content = Runtime.Content!;
        LocalizationWrapper.Localization = new Localization(
            content.Load<LocalizationSettings>("localizationsettings.asset"), new TextTable(content.Load<TextAsset>("texts.csv").Text),
            _stored, "French");
        Runtime.Outside = this;
        WindowActionsStack.ClearAll();
    }

    string IOutside.Clipboard { get; set; } = "";

    private Runtime Runtime => _fixture.Runtime;

    public void Dispose()
    {
        Assert.Empty(_fixture.Errors);
        _fixture.Dispose();
    }

    void IOutside.Open(Uri address) => _opened.Add(address.AbsoluteUri);

    void IOutside.SaveScreenshot(string file, int scale) => throw new NotSupportedException();

    string ICompensationLink.GetCompensationLink() => _link;

    [Fact]
    public void WhatThePlayerSetsTakesEffectAtOnceAndIsKept()
    {
        var window = _fixture.Open<ISettingsWindow>();
        var updater = new SettingsUpdater(window, new AudioManager(Runtime, _stored), new FakeTutorialModel());
        updater.Init(inBattle: false);
        _fixture.Wait(0.3);

        var slider = _fixture.Find<SettingsWidget>().MusicSettings.GetComponentInChildren<Slider>()!;
        slider.Value = 0.51f;
        updater.PreModelUpdate();
        Click("English");
        Click("Deutsch");
        updater.PreModelUpdate();

        Assert.Equal((0.5f, 1, "German"), (_stored.MusicVolume, _stored.SoundVolume, _stored.CurrentLanguage));
        // In a battle there is neither language nor account.
        updater.Init(inBattle: true);
        Assert.Equal(["Einstellungen", "Musik", "Geräusche", "Schlacht verlassen", "Fertig"], Words<SettingsWidget>());

        // Opened again while it still shrinks, it stays.
        Click("Fertig");
        updater.PreModelUpdate();
        Assert.False(window.IsShown);
        window.Show();
        _fixture.Wait(0.3);
        Assert.NotEmpty(Words<SettingsWidget>());
        window.Hide();
        _fixture.Wait(0.3);
        Assert.Empty(Words<SettingsWidget>());
    }

    [Fact]
    public void EachButtonMeansWhatItSays()
    {
        Check<ISignOutPopup>(("Sign out", popup => popup.Ok), ("Stay", popup => popup.Close));
        Check<IResetTutorialPopup>(("No", popup => popup.Close), ("Restart", popup => popup.Restart));
        Check<IFeedbackLeavePopup>(("Leave", popup => popup.Leave), ("Stay", popup => popup.Close));
        Check<IGameNoConnectionPopup>(("Leave", popup => popup.LeaveGame), ("Reconnect", popup => popup.Reconnect));
        Check<IMetaNoConnectionPopup>(("Support", popup => popup.Support), ("Reconnect", popup => popup.Reconnect));
        Check<ITutorialWelcomeBackPopup>(("No", popup => popup.Close), ("Yes", popup => popup.Reset));

        void Check<T>(params (string Label, Func<T, UIMessage> Message)[] buttons) where T : class, IExtendedWindow
        {
            var popup = _fixture.Open<T>();
            foreach (var (label, _) in buttons)
            {
                Runtime.Step(0.02);
                Click(label);
                Assert.Equal([label], buttons.Where(button => button.Message(popup).TryGet()).Select(button => button.Label));
            }

            popup.Hide();
        }
    }

    [Fact]
    public void TheButtonsComeBackHoweverFastTheConnectionChangesItsMind()
    {
        var popup = _fixture.Open<IGameNoConnectionPopup>();
        foreach (var seconds in new[] { 0, 0.3, 0.5, 3 })
        {
            popup.ShowReconnectionProcessCircle();
            _fixture.Wait(seconds);
            Assert.Equal(seconds < 0.4, Words<UniversalPopupWidget>().Contains("Leave"));
            popup.ShowInputRequest();
            _fixture.Wait(0.5);
            Assert.Equal(["Leave", "Reconnect"], Words<UniversalPopupWidget>()[2..]);
            Assert.Equal(1, _fixture.Find<UniversalPopupWidget>().SecondButton.Transform.LocalScale.X, 0.01f);
        }
    }

    [Fact]
    public void AnAttemptToConnectIsOverHalfASecondAfterItsOutcome()
    {
        var popup = _fixture.Open<IMetaReconnectionPopup>();
        Assert.True(popup.IsComplete);
        popup.ShowProgress();
        _fixture.Wait(5);
        Assert.False(popup.IsComplete);
        popup.ShowFailure();
        _fixture.Wait(0.4);
        Assert.False(popup.IsComplete);
        _fixture.Wait(0.2);
        Assert.True(popup.IsComplete);
    }

    [Fact]
    public void ShorterTermsLeaveNothingOfTheLongerOnes()
    {
        var popup = _fixture.Open<IGdprAgreementPopup>();
        popup.SetText("one||three");
        Assert.Equal(["one", "", "three"], Words<GdprAgreementWidget>()[3..]);
        popup.SetText("all");
        popup.SetAgreementUpdatedState(true);
        Assert.Equal(["Our terms have changed", "I agree", "all"], Words<GdprAgreementWidget>()[1..]);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("https://example.org/news", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("--help", false)]
    public void OnlyWebPagesAreOpened(string link, bool opens)
    {
        _link = link;
        var popup = new CompensationPopup(new PrefabsProvider(new DirectResourceProvider(Runtime.Content!, Runtime)), _fixture, this);
        Waiting.Until(() => popup.IsReady, () => Runtime.Step(0.02));
        popup.Show();
        Assert.Equal(link.Length > 0, Words<CompensationPopupWidget>().Contains("Read more"));
        _fixture.Find<CompensationPopupWidget>().ButtonLink.Click();

        Assert.Equal(opens ? [link] : [], _opened);
    }

    private string[] Words<T>() where T : Component =>
        [.. _fixture.Find<T>().SceneObject.GetComponentsInChildren<Text>()
            .Where(text => text.IsActiveAndEnabled).Select(text => text.Value)];

    private void Click(string label) => _fixture.UiRoot.GetComponentsInChildren<Button>()
        .First(button => button.IsActiveAndEnabled && button.GetComponentInChildren<Text>()?.Value == label).Click();
}
