using Nexarch.Common.Logging;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// Begins and ends the player's offers as their scripts say. What runs ends when its time is over or it is complete; what never ran and
/// has become useless is done with; and what does not run begins when it fits, also anew.
/// </summary>
internal sealed class UpdateOffersHook : TharnHandlerBase, IAfterCommandExecuteHook
{
    private static readonly ILog Log = LastingLog.Of<UpdateOffersHook>();

    public void Execute()
    {
        if (Shop.Offers.Count == 0) return;

        var context = OfferContext.Create(Catalog, Player, Now);
        foreach (var offer in Shop.Offers.Where(offer => offer.ActivatedAt.IsExists
            ? offer.Active && (offer.IsExpired(Now) || Eval(context, offer, offer.CompleteConditionLuaScript))
            : Eval(context, offer, offer.InvalidateConditionLuaScript)))
        {
            offer.Complete = true;
            context.Actualize(offer);
        }

        foreach (var offer in Shop.Offers.OrderBy(offer => offer.Priority).Where(offer =>
            !offer.Active && offer.CheckBattlePassContent(Now) && Eval(context, offer, offer.ActivateConditionLuaScript)))
        {
            offer.Activate(Now);
            context.Actualize(offer);
        }
    }

    /// <summary>One bad script must not stop everything that the player does.</summary>
    private static bool Eval(OfferContext context, Offer offer, string script)
    {
        try
        {
            return context.Eval(script);
        }
        catch (Exception error)
        {
            Log.Error($"A script of offer '{offer.Id}' failed: {script}", error);
            return false;
        }
    }
}
