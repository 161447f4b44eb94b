using Tharn.Net;

namespace Tharn.Server;

/// <summary>Keeps a number of matches running in which only bots play, to see what a machine can carry.</summary>
public sealed class BotMatches(ServerEngineRunner server, int count, int players) : GameManagement.IService
{
    private readonly List<IGameInstance> _running = [];
    private GameInstanceBuilder? _builder;

    public void Start()
    {
    }

    /// <summary>One step a frame towards the next match, so that the others do not stall.</summary>
    public void Update()
    {
        if (server.IsShuttingDown) return;
        if (_builder is null)
        {
            _running.RemoveAll(game => !server.Instances.Contains(game));
            if (_running.Count < count) _builder = server.CreateDebugMatch(players);
            return;
        }

        _builder.Next();
        if (_builder.Result is not { } game) return;
        _builder = null;
        _running.Add(game);
        server.Add(game);
    }

    public void Stop() => _builder?.Dispose();
}
