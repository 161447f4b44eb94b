using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Base of the handlers of commands that analytics need not know of.</summary>
public abstract class TharnCommandHandler<T> : TharnHandlerBase, ICommandHandler<T>
    where T : ICommand
{
    void ICommandHandler<T>.Handle(ICommandContext context, T command) => Execute(command);

    protected abstract void Execute(T command);
}
