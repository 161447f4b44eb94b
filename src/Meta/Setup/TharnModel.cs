using Nexarch.Sandbox;

namespace Tharn.Meta.Setup;

/// <summary>Plugs the game into an engine: a backend calls it once, before the first player comes.</summary>
public static class TharnModel
{
    // Hooks run in this order, for each player and operation, but rest while they would do nothing.

    private static readonly Func<IBeforeCommandExecuteHook>[] BeforeCommand =
    [
        () => new VideoAdGlobalResetHook(),
        () => new TutorialRetryNotificationProbe(),
        () => new InitPlayerLeagueHook(),
        () => new ResetGachaSpinsHook(),
        () => new UpdateBattlepassHook(),
        () => new UnlockAbilitiesBeforeCommandExecution(),
    ];

    private static readonly Func<IAfterCommandExecuteHook>[] AfterCommand =
    [
        () => new InitDetailsSlotsHook(),
        () => new UnlockAbilitiesAfterCommandExecution(),
        () => new RandomShopGenerateHook(),
        () => new UpdateQuestsHook(),
        () => new UpdateOffersHook(),
    ];

    /// <summary>Refuses when a command of the game would find nobody to carry it out.</summary>
    public static Engine AddTharnModel(this Engine engine)
    {
        CatalogCache.Enabled = true;
        engine
            .AddModelBinder(TharnPlayerScope.Bind)
            .AddHandlersFrom<TharnPlayer>()
            .SetDetermineBotStrategy(Bot.IsBot)
            .SetCurrencySourcePriority(TharnCurrencySource.WithdrawOrder)
            .SetMatchmakingInfoProvider(() => new TharnMatchmakingInfoProvider());
        foreach (var hook in BeforeCommand) engine.AddHook(hook);

        foreach (var hook in AfterCommand) engine.AddHook(hook);

        EnsureAllCommandsHaveHandlers(engine);
        return engine.LetHooksRest();
    }

    /// <summary>The engine leaves out a handler that it can't use, and only says so in its log.</summary>
    private static void EnsureAllCommandsHaveHandlers(Engine engine)
    {
        var open = typeof(TharnPlayer).Assembly.GetTypes()
            .Where(type => !type.IsAbstract && typeof(ICommand).IsAssignableFrom(type))
            .Except(engine.RegisteredCommands)
            .Select(type => type.Name)
            .ToList();
        if (open.Count > 0) throw new NexarchException($"Commands without a handler that works: {string.Join(", ", open)}");
    }
}
