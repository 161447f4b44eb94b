using Client.Screens;
using Client.View;
using Tharn.Sim.Systems;

namespace Client.Cheats;

/// <summary>Turns presses of the cheats for a match into messages.</summary>
internal sealed class GameCheatWindow : IGameCheatWindow
{
    private const uint MaxTokens = 10000;

    private ushort _spawnIndex;

    public UIMessage<CheatKillCommandType> ExecuteKillCheatCommand { get; } = new();

    public UIMessage<uint> ExecuteSetTokensCheatCommand { get; } = new();

    public UIMessage ExecuteHasteCheatCommand { get; } = new();

    public UIMessage<ushort> ExecuteTeleportToSpawnPointCheatCommand { get; } = new();

    public UIMessage<CheatEndGameCommandType> ExecuteEndGameCommand { get; } = new();

    public UIMessage<bool> ExecuteSetBotActiveCommand { get; } = new();

    public void Attach(CheatScreen.GameCheats buttons)
    {
        buttons.SwitchOnBots.Clicked.AddListener(() => ExecuteSetBotActiveCommand.Set(true));
        buttons.SwitchOffBots.Clicked.AddListener(() => ExecuteSetBotActiveCommand.Set(false));
        buttons.MaxTokensCommandButton.Clicked.AddListener(() => ExecuteSetTokensCheatCommand.Set(MaxTokens));
        buttons.ZeroTokensCommandButton.Clicked.AddListener(() => ExecuteSetTokensCheatCommand.Set(0));
        buttons.HasteCommandButton.Clicked.AddListener(ExecuteHasteCheatCommand.Set);
        buttons.NextSpawnTpButton.Clicked.AddListener(() => ExecuteTeleportToSpawnPointCheatCommand.Set(++_spawnIndex));
        buttons.PrevSpawnTpButton.Clicked.AddListener(() => ExecuteTeleportToSpawnPointCheatCommand.Set(--_spawnIndex));
        foreach (var (kind, button) in buttons.KillButtons.Index())
            button.Clicked.AddListener(() => ExecuteKillCheatCommand.Set((CheatKillCommandType)kind));
        foreach (var (kind, button) in buttons.EndGameButtons.Index())
            button.Clicked.AddListener(() => ExecuteEndGameCommand.Set((CheatEndGameCommandType)kind));
    }
}
