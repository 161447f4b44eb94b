using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>The waiting time for the daily gift is over: the gift is free because this task is gone.</summary>
[TaskHandler(RegularGift.MakeAvailableTaskIdStr)]
internal sealed class RegularGiftTaskHandler : ITaskHandler
{
    public void Handle(ITaskContext context, IReadonlyBundle parameters)
    {
    }
}
