using Tharn.Startup;

namespace Tharnfall.Commands;

/// <summary>One player's whole client, prediction and all, with a bot at the controls and without a window.</summary>
public static class ClientCommand
{
    public static readonly Command Command = new(
        "client", "join a game server without a window: client --headless --connect 127.0.0.1:2345", Run);

    private static int Run(Arguments arguments)
    {
        if (!arguments.Flag("headless")) throw new UsageException("add --headless: this command opens no window.");
        var app = new AppSettings
        {
            CreateSpamClients = true,
            SpamClientCount = 1,
            SpamClientsPlayLikePeople = true,
            CustomSpamClientName = arguments.Text("name") ?? Environment.UserName,
        };
        return BotsCommand.Play(arguments, new StartupOptions("client", app));
    }
}
