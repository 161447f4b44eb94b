namespace Tharn.Meta;

/// <summary>The experiments that change what the shop shows and asks.</summary>
public static class ShopExperiments
{
    /// <summary>The player's group in the first of them that he takes part in.</summary>
    public static Option<ExperimentGroup> FindGroup(Func<ExperimentId, Option<ExperimentGroup>> experiments)
    {
        var visibility = experiments(TharnExperiments.VivuzuviviShopVisibility);
        return visibility.IsExists ? visibility : experiments(TharnExperiments.PriceProgression);
    }
}
