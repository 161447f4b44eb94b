/*
 * Marks the end of the model; its empty Dispose makes disposing in this state do nothing.
 */
namespace Session.Models;

/// <summary>The program ends.</summary>
public sealed class DisposedApplicationState(ApplicationModelStateFactory factory) : ApplicationModelState(factory)
{
    public override ApplicationState State => ApplicationState.Disposed;

    public override void Dispose()
    {
    }
}
