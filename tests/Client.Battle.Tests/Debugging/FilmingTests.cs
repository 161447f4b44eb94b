using Client.Sound;
using Engine;

namespace Client.Battle.Tests;

public sealed class FilmingTests : IAudioManager
{
    public float SoundVolume => 1;

    public float MusicVolume { get; private set; } = 0.7f;

    [Fact]
    public void ThoseWhoFilmTakeToolsMarkersAndTheWholeInterfaceOutOfThePicture()
    {
        using var match = new MadeUpMatch(filming: this);
        match.Avatar.TharnInited = true;
        match.Step();
        var window = match.Screen<IVideoProdSettingsWindow>();
        Assert.False(match.IsShown<INetworkDebuggingWindow>());
        match.PressKey(Key.F10);
        Assert.True(window.IsShown && match.IsShown<INetworkDebuggingWindow>());

        match.Step(() => window.FreeCamera.Set(true));
        match.Step(() => window.SpectatorMode.Set(false, 0));
        Assert.True(match.IsShown<IHudWindow>() && !match.IsShown<IHpWindow>());

        match.Step(() => window.UI.Set(false));
        match.Step(() => window.UI.Set(false));
        Assert.Equal((false, 0), (match.IsShown<IHudWindow>(), MusicVolume));
        match.Step(() => window.UI.Set(true));
        Assert.Equal((true, 0.7f), (match.IsShown<IHudWindow>(), MusicVolume));

        // The volume is stored: it must come back however the fight ends.
        match.Step(() => window.UI.Set(false));
        match.PressKey(Key.Escape);
        Assert.Equal(0.7f, MusicVolume);
    }

    void IAudioManager.SetSoundVolume(float value) => throw new NotSupportedException();

    void IAudioManager.SetMusicVolume(float value) => MusicVolume = value;
}
