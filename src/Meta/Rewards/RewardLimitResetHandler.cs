using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>The day of the reward limits is over; the next one begins with the next match.</summary>
[TaskHandler(TharnRewardLimit.ResetRewardLimitTaskIdStr)]
internal sealed class RewardLimitResetHandler : TharnHandlerBase, ITaskHandler
{
    public void Handle(ITaskContext context, IReadonlyBundle parameters) => Player.RewardLimit.ClearDailyFarmed();
}
