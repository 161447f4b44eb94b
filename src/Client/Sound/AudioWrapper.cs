namespace Client.Sound;

/// <summary>Lets any view sound. Silent until a client initialises it, as in tests and headless processes.</summary>
public static class AudioWrapper
{
    private static AudioManager? _audioManager;

    /// <summary>Off where the device has enough to do without the sounds of the battle.</summary>
    public static bool GameplayAudioEnabled { get; set; } = true;

    public static void Initialize(AudioManager audioManager) => _audioManager = audioManager;

    public static void PlaySound(string path) => _audioManager?.PlayEvent(path);

    public static void StartMusic(MusicThemeType type) => _audioManager?.StartMusic(type);

    public static void SetMetaMusicState(MetaMusicState state) => _audioManager?.SetMetaMusicState(state);

    public static void SetBattleMusicState(BattleMusicState state) => _audioManager?.SetBattleMusicState(state);
}
