namespace Client.Sound;

/// <summary>Lets any view sound. Silent until a client initialises it, as in tests and headless processes.</summary>
public static class AudioWrapper
{
    public static AudioManager? Manager { get; private set; }

    public static AudioDb? AudioDb { get; set; }

    /// <summary>Off where the device has enough to do without the sounds of the battle.</summary>
    public static bool GameplayAudioEnabled { get; set; } = true;

    public static void Initialize(AudioManager audioManager, AudioDb audioDb) => (Manager, AudioDb) = (audioManager, audioDb);

    public static void PlaySound(string path) => Manager?.PlayEvent(path);

    public static void StartMusic(MusicThemeType type) => Manager?.StartMusic(type);

    public static void SetMetaMusicState(MetaMusicState state) => Manager?.SetMetaMusicState(state);

    public static void SetBattleMusicState(BattleMusicState state) => Manager?.SetBattleMusicState(state);
}
