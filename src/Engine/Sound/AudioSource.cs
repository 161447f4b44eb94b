namespace Engine;

/// <summary>Sounds from where its object is, from switching on until switching off.</summary>
public sealed class AudioSource : Component
{
    private ISoundInstance? _instance;

    public string EventName = "";

    public bool PlaysOnEnable = true;

    public float Volume = 1;

    public bool IsPlaying => _instance is { IsPlaying: true };

    public void Play()
    {
        Stop();
        if (EventName.Length == 0) return;
        _instance = Runtime.Sound.Create(EventName);
        _instance.Position = Transform.Position;
        _instance.Volume = Volume;
        _instance.Start();
    }

    public void Stop(bool withFade = true)
    {
        _instance?.Stop(withFade);
        _instance?.Release();
        _instance = null;
    }

    protected override void OnEnabled()
    {
        if (PlaysOnEnable) Play();
    }

    protected override void OnLateUpdate()
    {
        if (_instance is not null) _instance.Position = Transform.Position;
    }

    protected override void OnDisabled() => Stop();
}
