using System.Runtime.CompilerServices;

namespace Tharn.Net;

/// <summary>Sends the player's choice of creature and place once. While one waits, another is ignored.</summary>
internal sealed class TharnSelectionSender
{
    private StrongBox<SpawnRequest>? _spawnRequest;

    public void SetSelection(SpawnRequest request) =>
        Interlocked.CompareExchange(ref _spawnRequest, new StrongBox<SpawnRequest>(request), null);

    public void SendRequest(NetworkWriter writer)
    {
        if (Interlocked.Exchange(ref _spawnRequest, null) is { } request) writer.Write(request.Value, reliable: true);
    }
}
