using Microsoft.Extensions.Hosting;

namespace Backend.Silo;

/// <summary>Leaves Ctrl+C and the signals to the program, which stops the backend itself.</summary>
internal sealed class ProgramLifetime : IHostLifetime
{
    public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
}
