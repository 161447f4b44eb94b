using Tharn.Startup;

namespace Tharnfall.Commands;

/// <summary>One player's whole client, prediction and all, in a window or with a bot at the controls and without one.</summary>
public static class ClientCommand
{
    public static readonly Command Command = new(
        "client", "join a game server: client --connect 127.0.0.1:2345; with --headless a bot plays without a window", Run);

    private static int Run(Arguments arguments)
    {
        var isHeadless = arguments.Flag("headless", "a bot plays, and only --connect, --name and --report FILE go with it");
        if (!isHeadless) return PlayCommand.Run(arguments);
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
