using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>The row of battle chests begins again.</summary>
[TaskHandler(BattleChest.ResetTaskIdStr)]
internal sealed class BattleChestResetHandler : TharnHandlerBase, ITaskHandler
{
    public void Handle(ITaskContext context, IReadonlyBundle parameters) => Player.BattleChest.Reset();
}
