using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Opens the exchange from the lobby, and buys what is chosen there.</summary>
public sealed class ExchangeUpdater(
    ILobbyWindow lobby, IExchangeWindow exchange, PopupSequenceUpdater sequence, BusySpinner spinner, Refusals refusals) : LobbyUpdater
{
    private static readonly int[] Amounts = [100, 1000, 5000];

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (lobby.Exchange && !sequence.IsProcessing) exchange.Show();
        if (exchange.Close.TryGet()) exchange.Hide();
        if (exchange.Buy.TryGet(out var rate)) spinner.Run(() => Buy(model.MetaData!, rate));
        return false;
    }

    public override void TakePlayer(IMetaData metaData)
    {
        var wallet = metaData.LatestPlayerSnapshot!.Wallet;
        exchange.SetRates(
            from scutes in Amounts
            from amber in wallet.Converter.GetRequiredSourceCurrency(TharnCurrency.Hard, TharnCurrency.Soft, scutes)
            select new Rate(scutes, amber, wallet.Converter.CanConvert(TharnCurrency.Hard, TharnCurrency.Soft, scutes)));
    }

    private async Task Buy(IMetaData metaData, Rate rate)
    {
        var response = await metaData.ConvertCurrency(TharnCurrency.Hard, TharnCurrency.Soft, rate.Scutes);
        if (refusals.IsDone(response)) exchange.Hide();
    }
}
