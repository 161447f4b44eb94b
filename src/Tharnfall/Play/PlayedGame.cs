using Client.Creatures;
using Client.Preferences;
using Client.Sound;
using Engine;
using Engine.Desktop;
using Tharn.Common;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Play;

/// <summary>The game from the opening of the window on: gets the content ready, then lets the client play match after match.</summary>
public sealed class PlayedGame : IDisposable
{
    private readonly Runtime _runtime;
    private readonly GameWindow _window;
    private readonly SceneObject _root = new("Game");
    private readonly PlayOptions _options;
    private readonly LoadingText _loading;
    private Task? _building;
    private volatile string _progress = "Waking the animals";
    private PlayedContent? _content;
    private PlayedClient? _client;
    private double _readyAt;

    public PlayedGame(Runtime runtime, GameWindow window, PlayOptions options)
    {
        (_runtime, _window, _options) = (runtime, window, options);
        var authored = new ContentLibrary(ContentCommand.Types, FolderSource.FindAbove("content"));
        PictureImport.AddTo(authored);
        _loading = new LoadingText(authored);
        _building = Task.Run(() => ContentFiles.Builder.Build(
            ContentHalf.Both, progress => _progress = $"Growing the world: {progress.Done} of {progress.Count}"));
        _root.AddComponent<Frame>().Game = this;
    }

    /// <summary>Plays in the player's place.</summary>
    public PlayerScript? Script { get; set; }

    /// <summary>Seconds since the content was ready.</summary>
    public double PlayedTime => _content is null ? 0 : _runtime.Clock.UnscaledTime - _readyAt;

    public bool IsFighting => _client is { IsFighting: true };

    /// <summary>Milliseconds that the match itself took in the last frame.</summary>
    public double SimulationTime => _client?.SimulationTime ?? 0;

    public void Dispose()
    {
        _client?.Dispose();
        _loading.Dispose();
        _content?.Dispose();
        if (!_root.IsDestroyed) _root.DestroyNow();
    }

    private void Update()
    {
        if (_building is not null)
        {
            _loading.Value = _progress;
            if (!_building.IsCompleted) return;
            _building.GetAwaiter().GetResult();
            _building = null;
            _content = new PlayedContent(_runtime);
            WeaponInstallers.Register();
            foreach (var sound in _content.Resources.GetAsset<AudioDb>("audiodb.asset", _root)!.Events) _window.Sound.Add(sound);
            AudioWrapper.Initialize(new AudioManager(_runtime, new StoredCommonData(_runtime.Preferences)));
            AudioWrapper.StartMusic(MusicThemeType.Meta);
            _readyAt = _runtime.Clock.UnscaledTime;
        }

        if (_client is null)
        {
            _client = new PlayedClient(_runtime, _content!, _options);
            _loading.Value = "Entering the arena";
        }

        _loading.IsShown = _client.Battle is null;
        Script?.Play(_client, _runtime.Input, _runtime.Clock);
        _client.Update();
    }

    private sealed class Frame : Component
    {
        public PlayedGame Game = null!;

        protected override void OnUpdate() => Game.Update();
    }
}
