using Engine;

namespace Client.Sound;

/// <summary>What every event of the game sounds like. The client hands the list to the loudspeakers when it starts.</summary>
public sealed class AudioDb : Asset
{
    public const string FileName = "audiodb.asset";

    public List<SoundEvent> Events = [];

    /// <summary>Null where nobody gave the event a sound.</summary>
    public SoundEvent? Find(string path) => Events.Find(sound => sound.Path == path);
}

/// <summary>Sounds of the interface that code plays by name.</summary>
public static class InterfaceSounds
{
    public const string ClickUnlock = "event:/UI/ClickUnlock";
    public const string PopUpBell = "event:/UI/PopUpBell";
    public const string UiError = "event:/UI/UiError";
}
