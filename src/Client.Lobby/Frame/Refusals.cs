using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Tells the player what became of an order that has brought him nothing. Show it each answer to what he has pressed.</summary>
public sealed class Refusals(ICommonDialog dialog)
{
    /// <summary>False for an order that was not carried out; then he has been told.</summary>
    /// <param name="isFree">It would have cost nothing.</param>
    public bool IsDone(MetaResponse response, bool isFree = false)
    {
        if (!response.IsSuccess) Tell(response, isFree);
        return response.IsSuccess;
    }

    /// <inheritdoc cref="IsDone"/>
    public void Tell(MetaResponse response, bool isFree = false)
    {
        dialog.SetData("shop.error.1.header", "common.button.ok", (isFree, response.IsLost) switch
        {
            (false, false) => "shop.error.1.text",
            (false, true) => "store.error.noanswer",
            (true, false) => "order.free.refused",
            (true, true) => "order.free.noanswer",
        });
        dialog.Show();
    }
}
