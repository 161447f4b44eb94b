using Engine;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Sound;

public enum MusicThemeType
{
    None = 0,

    /// <summary>What plays in the lobby.</summary>
    Meta = 1,
    Battle = 2,
}

public enum MetaMusicState
{
    Default = 1,
    Matchmaking = 2,
    BattleLoading = 3,
    UniversalTransition = 4,
    Tutorial = 8,
}

public enum BattleMusicState
{
    Medium = 1,
    Heavy = 2,
    Light = 3,
    Finish = 4,
}

public interface IAudioManager
{
    float SoundVolume { get; }

    float MusicVolume { get; }

    void SetSoundVolume(float value);

    void SetMusicVolume(float value);
}

/// <summary>
/// Volumes, sounds of the interface, and the music: one theme at a time, which follows what happens through its state. Views reach
/// it through <see cref="AudioWrapper"/>.
/// </summary>
public sealed class AudioManager : IAudioManager
{
    public const string SoundVcaPath = "vca:/Sound";
    public const string MusicVcaPath = "vca:/Music";

    private static readonly Dictionary<MusicThemeType, string[]> _musicThemes = new()
    {
        [MusicThemeType.Meta] = ["event:/Music/LobbyTheme"],
        [MusicThemeType.Battle] = ["event:/Music/BattleTheme01", "event:/Music/BattleTheme02", "event:/Music/BattleTheme03"],
    };

    private static readonly Dictionary<MusicThemeType, string> _musicParameterKeys = new()
    {
        [MusicThemeType.Meta] = "LobbyState",
        [MusicThemeType.Battle] = "MusicState",
    };

    private readonly Runtime _runtime;
    private readonly ICommonData _commonData;
    private ISoundInstance? _currentMusic;
    private MusicThemeType _currentMusicThemeType;
    private MetaMusicState _currentMetaMusicState;
    private BattleMusicState _currentBattleMusicState;

    public AudioManager(Runtime runtime, ICommonData commonData)
    {
        (_runtime, _commonData) = (runtime, commonData);
        SoundVolume = Apply(SoundVcaPath, commonData.SoundVolume);
        MusicVolume = Apply(MusicVcaPath, commonData.MusicVolume);
    }

    public float SoundVolume { get; private set; }

    public float MusicVolume { get; private set; }

    public void SetSoundVolume(float value) => _commonData.SoundVolume = SoundVolume = Apply(SoundVcaPath, value);

    public void SetMusicVolume(float value) => _commonData.MusicVolume = MusicVolume = Apply(MusicVcaPath, value);

    /// <summary>A sound that comes from nowhere in the world.</summary>
    public void PlayEvent(string? path)
    {
        if (string.IsNullOrEmpty(path)) Log.Error("Audio event name is null or empty!");
        else Guard(path, static (manager, path) => manager._runtime.Sound.PlayOnce(path));
    }

    /// <summary>A theme that plays already goes on.</summary>
    public void StartMusic(MusicThemeType type)
    {
        if (type == _currentMusicThemeType) return;
        if (!_musicThemes.TryGetValue(type, out var themes))
        {
            Log.Error($"No music theme for type {type} available");
            return;
        }

        Guard((type, Path: themes[_runtime.Random.Next(themes.Length)]), static (manager, theme) => manager.Play(theme.type, theme.Path));
    }

    public void SetMetaMusicState(MetaMusicState state)
    {
        if (_currentMusicThemeType != MusicThemeType.Meta)
            Log.Error($"Can't set meta music state while playing theme of type {_currentMusicThemeType}");
        else if (state != _currentMetaMusicState) SetMusicState((int)(_currentMetaMusicState = state));
    }

    public void SetBattleMusicState(BattleMusicState state)
    {
        if (_currentMusicThemeType != MusicThemeType.Battle)
            Log.Error($"Can't set battle music state while playing theme of type {_currentMusicThemeType}");
        else if (state != _currentBattleMusicState) SetMusicState((int)(_currentBattleMusicState = state));
    }

    private void Guard<T>(T state, Action<AudioManager, T> action)
    {
        try
        {
            action(this, state);
        }
        catch (Exception exception)
        {
            // A broken loudspeaker is no reason to stop the game.
            Log.Exception(exception);
        }
    }

    private float Apply(string group, float value)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        Guard((group, value), static (manager, set) => manager._runtime.Sound.SetGroupVolume(set.group, set.value));
        return value;
    }

    private void Play(MusicThemeType type, string path)
    {
        _currentMusic?.Stop();
        _currentMusic?.Release();
        (_currentMusic, _currentMusicThemeType) = (_runtime.Sound.Create(path), type);
        if (type == MusicThemeType.Meta) SetMusicState((int)(_currentMetaMusicState = MetaMusicState.Default));
        else SetMusicState((int)(_currentBattleMusicState = BattleMusicState.Light));
        _currentMusic.Start();
    }

    private void SetMusicState(int state) => Guard(
        state, static (manager, value) => manager._currentMusic?.SetParameter(_musicParameterKeys[manager._currentMusicThemeType], value));
}
