using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Sim;
using Tharn.Sim.Systems;
using Tharnfall.Play;
using PlayerGameResult = Tharn.Meta.PlayerGameResult;

namespace Tharnfall.Commands;

/// <summary>How a match of a newcomer ended.</summary>
/// <param name="LosersShare">Of the points that win a match.</param>
public sealed record NewcomerMatch(bool IsWon, float LosersShare, int Ticks)
{
    /// <summary>One of the first, against bots for beginners.</summary>
    public bool IsCalm { get; init; }
}

/// <summary>
/// Matches of the first league without a window. The real matchmaking puts each of them together, by how the player's last ones went.
/// </summary>
/// <param name="content">Opened for hosting.</param>
/// <param name="mode">Of all matches; null for what the league plays.</param>
public sealed class FirstLeague(HostContent content, MatchMode? mode)
{
    private const string Name = "Newcomer";
    private static readonly PlayerId Id = new("newcomer");

    private readonly SpeedUpTimeService _time = new();
    private readonly TharnMatchmaker _matchmaker = new();
    private readonly TharnMatchmakingInfoProvider _description = new();

    private TharnCatalog Catalog => content.Game.Catalog;

    private BotGeneratorConfig Bots => BotGeneratorConfig.Create(Catalog).Strip("Bots");

    private int CalmMatches => Catalog.Raw.Settings.GetInt(MatchingConfig.BotOnlyMatchesPath, 0);

    /// <summary>A newcomer's way until the league lies behind him.</summary>
    /// <param name="behaviour">The strategy by which a bot plays in his place; null for a beginner who shoots into the air.</param>
    public IEnumerable<NewcomerMatch> Play(string? behaviour)
    {
        var player = Begin(Bots.StarterAllyBotDefinitions[0], behaviour);
        var profile = new TharnProfile(Catalog, new ProfileUnion(player.Profile));
        var league = profile.League.Group.Id;
        for (var number = 0; profile.League.Group.Id == league; number++)
        {
            using var game = CreateMatch(player.CreateSnapshot());
            var match = PlayOut(game, aims: behaviour is not null) with { IsCalm = number < CalmMatches };
            yield return match;

            // As the backend does it.
            profile.BattleStatistics.IncGamesCount();
            if (!match.IsCalm) profile.WinHistory.AddEntry(match.IsWon);
            var result = match.IsWon ? PlayerGameResult.Win : PlayerGameResult.Loose;
            var rewards = Catalog.Leagues.GetGameRewards(profile.League.Rating).GameResultCondition;
            profile.League.ModifyRatingWith(rewards.GetRewardByIndex(result.Index, result).RatingImpact);
        }
    }

    /// <summary>A match of teams that are alike: the player is one of the bots, and nobody knows him.</summary>
    public NewcomerMatch PlayEvenly()
    {
        var player = Begin(Bots.GenericBotDefinitions.First(bots => bots.SelectionStrategy.Allows(LeagueRating.Zero, 0)), null);
        new TharnProfile(Catalog, new ProfileUnion(player.Profile)).BattleStatistics.GamesCount = CalmMatches;
        using var game = CreateMatch(player.CreateSnapshot());
        return PlayOut(game, aims: true);
    }

    /// <param name="model">Whose creatures he has.</param>
    /// <param name="behaviour">Null for what the creatures come with.</param>
    private Player Begin(BotDefinition model, string? behaviour)
    {
        var snapshot = BotFactory.Create(Catalog, model, Name, behaviour is null ? null : _ => behaviour);
        return EphemeralPlayer.Create(Catalog.Raw, snapshot.Profile, snapshot.Inventory);
    }

    private GameInstance CreateMatch(PlayerSnapshot player)
    {
        var strength = _description.GetMatchmakingInfo(new EphemeralOperationContext(Catalog.Raw), Catalog.Raw, player);
        var searcher = new Searcher(new GameMemberPlayer(Id, default, player, strength), TimeSpan.Zero);
        var plan = _matchmaker.Plan(Catalog.Raw, [searcher], server: null)!;
        var hosting = new MatchHosting("", IsLocal: true, new SilentAnalytics(), (_, _, _) => { });
        var match = new LocalGame("first", plan.Attributes[MatchmakingAttributes.Map].AsString(), Id.Value)
        {
            Teams = plan.Teams, Attributes = plan.Attributes,
        };
        return new BackendMatchFactory(content.Game, content.Physics, _time, MatchMode.Conquest, hosting)
            .CreateSequential(LocalMatches.In(mode, match), new GameState.GameStatePools()).Complete();
    }

    private NewcomerMatch PlayOut(GameInstance game, bool aims)
    {
        game.ClientManager.ConnectBot(Id.Value, Name);

        // They are read on other threads, and this match's time runs faster than theirs.
        SpinWait.SpinUntil(() => game.Teams.Profiles.All(profile => game.Teams.IsProfileReady(profile.PlayerId)));
        while (game.MatchState < MatchState.PostCombat)
        {
            _time.UpdateCurrentTime();
            game.Tick();
            if (!aims) LookUp(game);
        }

        var outcome = MatchOutcome.Read(game.CurrentGameState);
        var goal = game.CurrentGameState.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        return new NewcomerMatch(outcome.Winner == 1, outcome.Score.Min() / goal, outcome.Ticks);
    }

    /// <summary>He walks on where his bot wants to, and shoots when it would.</summary>
    private static void LookUp(GameInstance game)
    {
        if (game.ClientManager.ConnectedClients.FirstOrDefault(client => client.Id == Id.Value) is not LocalParticipant player) return;
        var input = player.InputHolder.Frame;
        player.InputHolder.Frame = input with { LookPoint = input.LookPoint with { Y = 100 }, AbilityButtonPressedMask = default };
    }
}
