/*
 * Fills a new profile in one pass: name and platform from the sign-in parameters, tutorial, first
 * creatures, daily gift. The start is tracked after these steps, so the wallet is reported as they
 * left it. A missing name or platform is read as empty text and passed over.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Gives a new player his name, his first creatures and the first daily gift.</summary>
internal sealed class CreateNewProfileHandler : TharnCommandHandlerWithAnalytics, ICreationHandler
{
    private const int MaxPlatformLength = 64;
    private static readonly BundlePath Platforms = "platforms";

    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("game_start");

    public void Handle(ICreationContext context, IReadonlyBundle parameters)
    {
        ResetAnalyticsCurrencyContext();
        var settings = Settings.Create(Catalog).Value;
        TakeName(parameters.GetStringWithConversion(TharnAuthParameters.Name, "")!);
        TakePlatform(parameters.GetStringWithConversion(TharnAuthParameters.Platform, "")!);
        // Turns the tutorial off only for players in the experiment but outside group A; those
        // with no group keep it.
        if (Experiments(TharnExperiments.TutorialEnabled).TryGetValue(out var group) && group != ExperimentGroup.A)
            Player.Tutorial.DisableForever();

        // Slots count from 1 in the order of the settings, so two creatures go into slots 1 and 2.
        var slot = 1;
        foreach (var tharn in settings.InitialTharnsFor(Experiments(TharnExperiments.InitialTharn)))
            DropTeam.OpenSlotAndInstallTharnFree(slot++, tharn.Id, Analytics);

        RegularGiftService.Init();
        TrackStart();
        context.TransactionAttributes.Set(TharnAuthParameters.ProfileCreatedTransactionAttr, true);
    }

    /// <summary>Who asks for a name that nobody may have keeps the one that he was given.</summary>
    private void TakeName(string name)
    {
        // A bad name is ignored here, not thrown as in the rename command, so it can't stop the
        // creation of the profile.
        if (!string.IsNullOrWhiteSpace(name) && new PlayerNameValidator(Catalog.ValidPlayerNameCharRanges).IsValid(name))
            Profile.Name = name;
    }

    /// <summary>The platform that the player used last comes first.</summary>
    private void TakePlatform(string platform)
    {
        if (string.IsNullOrWhiteSpace(platform) || platform.Length > MaxPlatformLength) return;

        // Trimming removes the space that the join puts after each comma, so Remove finds the
        // earlier mention: "web, pc" with "pc" becomes "pc, web".
        var others = Profile.Attributes.GetString(Platforms, "").Split(',', StringSplitOptions.TrimEntries).ToList();
        others.Remove(platform);
        Profile.Attributes.Set(Platforms, string.Join(", ", [platform, .. others]));
    }

    private void TrackStart()
    {
        // Old and new level are the same on purpose of the call: the event reports the level at
        // the start, not a climb.
        Profile.Progression.Filter(progression => progression.JustInitialized)
            .Just(progression => progression.TrackLevelUp(Analytics, progression.CurrentLevel, progression.CurrentLevel));
        foreach (var money in Wallet) Analytics.TrackIncome(money);
    }
}
