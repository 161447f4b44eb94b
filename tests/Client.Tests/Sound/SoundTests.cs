/*
 * Drives AudioManager against Loudspeaker, a device that makes no sound but records the group
 * volumes and each Instance it is asked for. The tests read from these records, the preferences
 * and the log what the manager did with volumes, music themes and their states. One test stands
 * apart: it compares the event names used in code with the audio table in the content folder.
 */
using System.Numerics;
using System.Reflection;
using Client.Preferences;
using Client.Sound;
using Engine;

namespace Client.Tests.Sound;

public sealed class SoundTests : IDisposable
{
    private readonly Runtime _runtime = new();
    /// <summary>
    /// Field initializers run before the constructor's body, so errors from making the manager are
    /// recorded too and would show in the exact list that a test compares.
    /// </summary>
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Loudspeaker _device = new();
    private readonly ICommonData _preferences = PrefsDataProvider.InMemory().CommonData;
    private readonly AudioManager _manager;

    public SoundTests()
    {
        _runtime.Sound = _device;
        // Stored before the manager is made, which has to pass it on: the volume test finds the
        // music group at 0.25 and the sound group, for which nothing was set, at 1.
        _preferences.MusicVolume = 0.25f;
        _manager = new AudioManager(_runtime, _preferences);
    }

    public void Dispose()
    {
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void VolumesAreKeptWithinTheirRange()
    {
        Assert.Equal((1, 0.25f), (_device.Volumes["vca:/Sound"], _device.Volumes["vca:/Music"]));
        _manager.SetSoundVolume(1.5f);
        _manager.SetMusicVolume(-0.2f);

        // 1.5 is cut to 1 and -0.2 to 0. The cut values, not the ones asked for, must reach the
        // device and the preferences.
        Assert.Equal((1, 0, 0), (_manager.SoundVolume, _manager.MusicVolume, _device.Volumes["vca:/Music"]));
        Assert.Equal((1, 0), (_preferences.SoundVolume, _preferences.MusicVolume));
    }

    [Fact]
    public void OneThemePlaysAtATimeAndFollowsItsOwnStates()
    {
        _manager.StartMusic(MusicThemeType.Meta);
        _manager.SetMetaMusicState(MetaMusicState.Tutorial);
        // A battle state while the Meta theme plays is logged as an error and changes nothing: the
        // lobby keeps LobbyState=8 from the Tutorial state.
        _manager.SetBattleMusicState(BattleMusicState.Heavy);
        var lobby = Assert.Single(_device.Made);
        Assert.Equal(("event:/Music/LobbyTheme", "LobbyState=8"), (lobby.Name, lobby.Parameter));

        _manager.StartMusic(MusicThemeType.Battle);
        // Starting the theme that is already playing makes no new instance, so two are made in
        // all, one for each theme.
        _manager.StartMusic(MusicThemeType.Battle);
        _manager.SetBattleMusicState(BattleMusicState.Heavy);
        Assert.Equal(2, _device.Made.Count);
        Assert.Equal((false, true, "MusicState=2"), (lobby.IsPlaying, _device.Made[1].IsPlaying, _device.Made[1].Parameter));

        // An empty name ends in the log and not in an exception; its message comes second, after
        // that of the refused battle state.
        _manager.PlayEvent("");
        Assert.Equal(["Can't set battle music state while playing theme of type Meta", "Audio event name is null or empty!"], _log.Errors);
    }

    [Fact]
    public void EveryEventThatCodeNamesIsInTheTable()
    {
        var table = new ContentLibrary(new TypeCatalog(typeof(AudioDb).Assembly), FolderSource.FindAbove("content")) { HasPictures = false }.Load<AudioDb>("audiodb.asset");
        // GetRawConstantValue reads constants only and throws for other fields, so each public
        // static field of InterfaceSounds has to be a const string for this test to run.
        var named = typeof(InterfaceSounds).GetFields(BindingFlags.Public | BindingFlags.Static).Select(field => (string)field.GetRawConstantValue()!)
            .Concat(AudioManager.MusicEvents);

        Assert.DoesNotContain(named, path => table.Find(path) is null);
    }

    private sealed class Loudspeaker : ISoundDevice
    {
        public Dictionary<string, float> Volumes { get; } = [];

        public List<Instance> Made { get; } = [];

        public void PlayOnce(string eventName, Vector3? position = null)
        {
        }

        public ISoundInstance Create(string eventName)
        {
            Made.Add(new Instance(eventName));
            return Made[^1];
        }

        public void SetGroupVolume(string group, float volume) => Volumes[group] = volume;

        /// <summary>
        /// Throws for a group whose volume was never set.
        /// </summary>
        public float GetGroupVolume(string group) => Volumes[group];

        public void Suspend()
        {
        }

        public void Resume()
        {
        }
    }

    private sealed class Instance(string name) : ISoundInstance
    {
        public string Name => name;

        public string Parameter { get; private set; } = "";

        public bool IsPlaying { get; private set; }

        public Vector3 Position { get; set; }

        public float Volume { get; set; }

        public void Start() => IsPlaying = true;

        public void Stop(bool withFade = true) => IsPlaying = false;

        /// <summary>
        /// Only the last parameter is kept. A whole number prints without decimals, hence
        /// "LobbyState=8".
        /// </summary>
        public void SetParameter(string parameter, float value) => Parameter = $"{parameter}={value}";

        public void Release()
        {
        }
    }
}
