using Client.Samples;
using Client.Screens;

namespace Client.Lobby;

/// <summary>The settings between two battles, for somebody with an account.</summary>
public sealed class SettingsSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var window = stage.Open<ISettingsWindow>();
        window.Initialize(new SettingsView
        {
            Language = "English", MusicVolume = 0.6f, SocialName = SamplePlayer.Names[0], HasTermsOfService = true, HasPrivacyPolicy = true,
            HasConsentWindow = true, CcpaEnabled = false, TutorialIsEnabled = true
        });
        window.SetSupportNotification(true);
    }
}

/// <summary>The device knows one player with a team, and the account none.</summary>
public sealed class SelectProfileSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) =>
        stage.Open<ISelectProfilePopup>()
        .SetData(
            SamplePlayer.Create(stage.Game.Catalog, [], "clubtail", "quillback", "fenwalker").Raw, null, stage.Game.Catalog,
            "magnus.unbezwingbar@example.org");
}
