using Nexarch.Sandbox;

namespace Tharn.Meta.Handlers
{
    /// <summary>The player has read what he got for things that the game no longer has.</summary>
    public sealed record RemoveRediriCompensationReportCommand : ICommand;

    internal sealed class RemoveRediriCompensationReportCommandHandler : TharnCommandHandler<RemoveRediriCompensationReportCommand>
    {
        protected override void Execute(RemoveRediriCompensationReportCommand command) =>
            Profile.RediriCompensationReport = Option.None<string>();
    }
}

namespace Tharn.Meta.Commands
{
    public static partial class Command
    {
        public static ICommand RemoveRediriCompensationReport() => new Handlers.RemoveRediriCompensationReportCommand();
    }
}
