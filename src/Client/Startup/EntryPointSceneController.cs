using Engine;
using VX.Common.Engine;

namespace Client.Startup;

/// <summary>Sits in the start scene: makes the process's resource provider and moves on to the age check once that is ready.</summary>
public sealed class EntryPointSceneController : Component
{
    private const string StartScene = "COPPA";
    private const int MaxRequestsCount = 20;

    private bool _isLoadingStarted;

    /// <summary>One for the process; the entry object takes it over.</summary>
    public static IResourceProvider? ResourceProvider { get; set; }

    /// <summary>Set before the start scene opens. Takes the number of loads that may run at once.</summary>
    public static Func<int, IResourceProvider>? CreateResourceProvider { get; set; }

    protected override void OnCreated()
    {
        CoroutineManager.Instance.MakePersistent();
        ResourceProvider = CreateResourceProvider?.Invoke(MaxRequestsCount)
            ?? throw new InvalidOperationException("Nobody said how resources are loaded.");
    }

    protected override void OnUpdate()
    {
        if (_isLoadingStarted || ResourceProvider is not { IsInitialized: true }) return;
        _isLoadingStarted = true;
        ResourceProvider.LoadSceneAsync(StartScene, SceneLoadMode.Single, (_, error) =>
        {
            if (error is null) EngineLog.Info($"[EntryPointSceneController] StartScene '{StartScene}' loaded");
            else EngineLog.Error($"[EntryPointSceneController] Failed to load StartScene '{StartScene}' =({error}");
        });
    }
}
