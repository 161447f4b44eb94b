/*
 * Turns the filming window's messages into changes of the battle's windows. Update handles F10
 * first, then Close, and only then the switches, since either of the first two ends the call. The
 * two camera flags are remembered between calls because a message arrives only when its switch
 * changes.
 */
using Client.Screens;
using Client.Sound;
using Client.View;
using Engine;

namespace Client.Battle.States;

/// <summary>For those who film: F10 opens a window whose switches take the interface or its markers out of the picture.</summary>
public sealed class VideoProdSwitches(
    IVideoProdSettingsWindow window, BattleWindows windows, IBattleUpdaters updaters, IAudioManager? audio)
{
    private bool _videoProdOpen;
    private bool _freeCamera;
    private bool _spectatorMode;
    /// <summary>
    /// The volume from before the interface was hidden, or null when there is none to restore.
    /// </summary>
    private float? _musicVolume;

    /// <summary>Before the model's step.</summary>
    public void Update()
    {
        window.ProcessKeyboardInput();
        if (Runtime.Current.Input.WasPressed(Key.F10))
        {
            windows.ShowTools(_videoProdOpen = !_videoProdOpen);
            window.SetShown(_videoProdOpen);
            if (_videoProdOpen) window.SetActive(true);
            return;
        }

        if (window.Close.TryGet())
        {
            window.SetActive(false);
            windows.ShowTools(_videoProdOpen = false);
            return;
        }

        if (window.UI.TryGet(out var isOn)) SwitchInterface(isOn);
        // Both messages are read before either is used, so changes made in the same frame are
        // handled together.
        var (flies, follows) = (window.FreeCamera.TryGet(out var freeCamera), window.SpectatorMode.TryGet(out var spectatorMode, out _));
        if (flies) _freeCamera = freeCamera;
        if (follows) _spectatorMode = spectatorMode;
        // Turning the free camera off doesn't bring the markers back while spectator mode is still
        // on.
        if (flies || follows) windows.ShowMarkers(!_freeCamera && !_spectatorMode);
    }

    private void SwitchInterface(bool isOn)
    {
        windows.ShowFight(isOn);
        if (isOn)
        {
            if (_musicVolume is { } volume) audio?.SetMusicVolume(volume);
            _musicVolume = null;
            return;
        }

        windows.ShowTools(false);
        windows.LeaveMatchPopup.Hide();
        windows.SettingsWindow.Hide();
        updaters.HideBodies();
        // Keeps the first volume: a second switch-off would otherwise store the 0 set below, and
        // the music would stay silent afterwards.
        _musicVolume ??= audio?.MusicVolume;
        audio?.SetMusicVolume(0);
    }
}
