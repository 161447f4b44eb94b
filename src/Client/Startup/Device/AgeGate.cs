using System.Diagnostics;
using Engine;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>Asks the publisher how old the player is, and lets nobody play who may not.</summary>
public sealed class AgeGate(IPublisherSdk sdk, ISheet sheet, Func<string, string> texts, IStateAnalysis? analytics)
{
    private const int MinAge = 18;
    private const int NoAgeVerification = -1;

    /// <summary>Never ends for a player who may not play.</summary>
    /// <param name="patience">How long the publisher may stay silent before the player is let in.</param>
    public async Task Check(PublisherAccount account, TimeSpan patience)
    {
        AgeRange? response = null;
        var (error, watch) = ((string?)null, Stopwatch.StartNew());
        try
        {
            response = await sheet.Await(sdk.RequestAgeRange(account), patience);
        }
        catch (Exception exception)
        {
            error = exception.Message;
        }

        var status = new Dictionary<string, object?> { ["error"] = error, ["duration"] = (int)watch.Elapsed.TotalSeconds };
        if (response is not null) (status["AgeLower"], status["UserLegalStatus"]) = (response.AgeLower, response.UserLegalStatus);
        analytics?.SendEvent("OSTREL_AGE_GATE_STATUS", status, flush: true);
        if (IsAllowed(response)) return;
        analytics?.SendEvent(
            "OSTREL_AGE_GATE_POPUP",
            new Dictionary<string, object?> { ["age_group"] = status["AgeLower"], ["legal_status"] = status["UserLegalStatus"] });
        while (true)
        {
            await sheet.Ask(new SheetQuestion("", texts("device.age.denied"), texts("common.button.ok")));
            await Task.Yield();
        }
    }

    private static bool IsAllowed(AgeRange? range) => range?.AgeLower is null or NoAgeVerification || range.UserLegalStatus switch
    {
        UserLegalStatus.Verified or UserLegalStatus.Empty => true,
        UserLegalStatus.Supervised => range.AgeLower >= MinAge,
        _ => false,
    };
}
