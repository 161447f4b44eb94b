using Client.Sound;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>For those who film: F10 opens a window whose switches take the interface or its markers out of the picture.</summary>
public sealed class VideoProdSwitches(
    IVideoProdSettingsWindow window, BattleWindows windows, IBattleUpdaters updaters, IAudioManager? audio)
{
    private bool _freeCamera;
    private bool _spectatorMode;
    private float? _musicVolume;

    public bool IsOpen { get; private set; }

    /// <summary>Before the model's step.</summary>
    public void Update()
    {
        window.ProcessKeyboardInput();
        if (Runtime.Current.Input.WasPressed(Key.F10))
        {
            windows.ShowTools(IsOpen = !IsOpen);
            window.SetShown(IsOpen);
            if (IsOpen) window.SetActive(true);
            return;
        }

        if (window.Close.TryGet())
        {
            window.SetActive(false);
            // Even without its panel the window would take the pointer.
            window.Hide();
            windows.ShowTools(IsOpen = false);
            return;
        }

        if (window.UI.TryGet(out var isOn)) SwitchInterface(isOn);
        var (flies, follows) = (window.FreeCamera.TryGet(out var freeCamera), window.SpectatorMode.TryGet(out var spectatorMode, out _));
        if (flies) _freeCamera = freeCamera;
        if (follows) _spectatorMode = spectatorMode;
        if (flies || follows) windows.ShowMarkers(!_freeCamera && !_spectatorMode);
    }

    /// <summary>The volume is the player's stored setting: it must not stay at 0 when the fight ends with the interface off.</summary>
    public void RestoreMusic()
    {
        if (_musicVolume is { } volume) audio?.SetMusicVolume(volume);
        _musicVolume = null;
    }

    private void SwitchInterface(bool isOn)
    {
        windows.ShowFight(isOn);
        if (isOn)
        {
            RestoreMusic();
            windows.ShowMarkers(!_freeCamera && !_spectatorMode);
            return;
        }

        windows.ShowTools(false);
        windows.LeaveMatchPopup.Hide();
        windows.SettingsWindow.Hide();
        updaters.HideBodies();
        _musicVolume ??= audio?.MusicVolume;
        audio?.SetMusicVolume(0);
    }
}
