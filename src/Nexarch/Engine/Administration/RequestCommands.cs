using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Sandbox;

/// <summary>
/// A player wants something of those who run the service. It changes nothing: the backend keeps it for them, until they have dealt with it.
/// </summary>
/// <param name="RequestId">The player's own name for it, by which he finds the answers: see <see cref="PlayerRequests"/>.</param>
public sealed record AskOperatorsCommand(string RequestId, string Subject, string Text) : ICommand;

/// <summary>An operator answers what a player has asked.</summary>
public sealed record AnswerRequestCommand(string RequestId, string Text) : IAdminPanelCommand;

/// <summary>What player and operators say to each other.</summary>
public static class PlayerRequests
{
    /// <summary>The subject by which a player wants his account to be deleted.</summary>
    public const string DeleteAccount = "deleteaccount";

    public const int MaxTextLength = 4000;

    private const int MaxIdLength = 64;
    private const int KeptAnswers = 10;

    internal static readonly BundlePath Answers = "support/answers";

    /// <summary>What was answered to a request, the oldest first.</summary>
    public static IEnumerable<string> FindAnswers(IBundleAttributeProvider profile, string requestId) =>
        ReadAll(profile)
            .Where(answer => answer.StartsWith(requestId + ' ', StringComparison.Ordinal))
            .Select(answer => answer[(requestId.Length + 1)..]);

    /// <summary>What was said is his too, when his account goes.</summary>
    public static void Forget(IMutableBundle profile) => profile.Remove(Answers);

    internal static void Answer(IMutableBundle profile, string requestId, string text) =>
        profile.Set(Answers, (string[])[.. ReadAll(profile).TakeLast(KeptAnswers - 1), $"{requestId} {text}"]);

    internal static string CheckId(string id) => id.Length is > 0 and <= MaxIdLength && !id.Contains(' ')
        ? id
        : throw new NexarchException($"A request's id has 1 to {MaxIdLength} characters and no space.");

    internal static void CheckText(string text)
    {
        if (text.Length > MaxTextLength) throw new NexarchException($"Nobody reads more than {MaxTextLength} characters.");
    }

    private static string[] ReadAll(IBundleAttributeProvider profile) => profile.GetStringArray(Answers, []);
}

internal sealed class AskOperatorsCommandHandler : CommandHandler<AskOperatorsCommand>
{
    protected override void Execute(AskOperatorsCommand command)
    {
        PlayerRequests.CheckId(command.RequestId);
        PlayerRequests.CheckText(command.Subject);
        PlayerRequests.CheckText(command.Text);
    }
}

internal sealed class AnswerRequestCommandHandler : CommandHandler<AnswerRequestCommand>
{
    protected override void Execute(AnswerRequestCommand command)
    {
        PlayerRequests.CheckText(Ensure.NotBlank(command.Text, nameof(command.Text)));
        PlayerRequests.Answer(Player.Profile.Attributes, PlayerRequests.CheckId(command.RequestId), command.Text);
    }
}
