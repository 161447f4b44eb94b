using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Experiments;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Answers for each player what an experiment or the catalog decides.</summary>
public static class ABTestHelper
{
    /// <summary>Whether shots find a target near the crosshair by themselves. An error must not spoil the battle: then they do.</summary>
    public static bool IsAimAssistEnabledAB(TharnCatalog catalog, ExperimentsSnapshot? experiments)
    {
        try
        {
            if (experiments is not null
                && experiments.GetExperimentGroup(new ExperimentId("aim_assist_enabled")).TryGetValue(out var group))
            {
                if (group == ExperimentGroup.A) return true;
                if (group == ExperimentGroup.B) return false;
            }

            return catalog.Raw.Settings.GetBoolOptional("gameplay_AimAssist_enabled").GetOrElse(true);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return true;
        }
    }

    /// <summary>How eagerly the lobby tells that a creature can grow. Errors are the caller's.</summary>
    public static LevelUpNotifyMode GetLevelUpNotifyModeAB(ITharnCatalog catalog, TharnPlayerSnapshot player) =>
        player.Experiments.GetExperimentGroup(new ExperimentId("levelUpNotifyMode")).GetOrElse(ExperimentGroup.None) switch
        {
            ExperimentGroup.A => LevelUpNotifyMode.Always,
            ExperimentGroup.B => LevelUpNotifyMode.Optimal,
            ExperimentGroup.C => LevelUpNotifyMode.Greedy,
            _ => catalog.NotifySettings.LevelUpNotifyMode,
        };
}
