using Nexarch.Sandbox;

namespace Tharn.Meta.Model.Gacha
{
    /// <summary>Pays for a spin.</summary>
    public sealed record GachaSpinPayedCommand(string Kind, string StepId) : ICommand;

    /// <summary>Has watched a video for a spin.</summary>
    public sealed record GachaSpinViaVideoAdCommand(string Kind, string StepId) : ICommand;
}

namespace Tharn.Meta.Commands
{
    public static partial class Command
    {
        public static ICommand GachaSpinPayed(string kind, string stepId) => new Model.Gacha.GachaSpinPayedCommand(kind, stepId);

        public static ICommand GachaSpinViaVideoAd(string kind, string stepId) => new Model.Gacha.GachaSpinViaVideoAdCommand(kind, stepId);
    }
}
