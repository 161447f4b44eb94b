using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;

namespace Client.Tools;

/// <summary>Does once what players do between two matches, and then looks for the next one.</summary>
public sealed class LobbyMetaBotState(LoadTally tally) : MetaBotState(tally)
{
    private readonly LobbyBotStrategy[] _lobbyStrategies =
    [
        new CollectGiftStrategy(), new CollectJokersStrategy(), new ActualizeCurrentLevelStrategy(), new BuyTharnStrategy(),
        new InstallDropTeamStrategy(), new UpgradeDropTeamStrategy(), new UnlockDropTeamSlotStrategy(), new BuyWeaponDetailsStrategy(),
        new BuyArmorsStrategy(), new BuyAbilitiesStrategy(), new ClearAbilitiesStrategy(), new InstallWeaponDetailsStrategy(),
        new InstallArmorsStrategy(), new InstallAbilitiesStrategy(), new SpinGachaStrategy(), new QuestCollectStrategy(),
        new BattlePassPurchaseStrategy(), new BattlePassCollectStrategy(), new ProductPurchaseStrategy(),
    ];

    private int _currentStrategyIndex;
    private double _since = tally.Now;

    public override void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions)
    {
        var strategy = _lobbyStrategies[_currentStrategyIndex];
        try
        {
            if (!strategy.Execute(applicationModel.Execute.MetaData!)) return;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        Tally.Add(strategy.GetType().Name.Replace("Strategy", ""), _since, strategy.Commands, strategy.Refusals);
        _since = Tally.Now;
        if (++_currentStrategyIndex == _lobbyStrategies.Length) SetNewState(new ConnectToGameMetaBotState(Tally));
    }
}
