using System.Numerics;
using Engine;

namespace Client.Testing;

/// <summary>Remembers what it was asked to play.</summary>
public sealed class Loudspeaker : ISoundDevice
{
    public Dictionary<string, float> Volumes { get; } = [];

    public List<Instance> Made { get; } = [];

    public List<(string Name, Vector3? Position)> Played { get; } = [];

    public void PlayOnce(string eventName, Vector3? position = null) => Played.Add((eventName, position));

    public ISoundInstance Create(string eventName)
    {
        Made.Add(new Instance(eventName));
        return Made[^1];
    }

    public void SetGroupVolume(string group, float volume) => Volumes[group] = volume;

    public float GetGroupVolume(string group) => Volumes[group];

    public void Suspend()
    {
    }

    public void Resume()
    {
    }

    public sealed class Instance(string name) : ISoundInstance
    {
        public string Name => name;

        public string Parameter { get; private set; } = "";

        public bool IsPlaying { get; private set; }

        public Vector3 Position { get; set; }

        public float Volume { get; set; }

        public void Start() => IsPlaying = true;

        public void Stop(bool withFade = true) => IsPlaying = false;

        public void SetParameter(string parameter, float value) => Parameter = $"{parameter}={value}";

        public void Release()
        {
        }
    }
}
