using Engine;

namespace Client.Battle;

/// <summary>An amount in each of the three currencies; those of which there is nothing stay away.</summary>
public sealed class CurrencyAmounts : Component
{
    public Text Soft = null!;
    public Text Hard = null!;
    public Text Keys = null!;

    /// <summary>False where there is nothing at all.</summary>
    public bool Show(int soft, int hard = 0, int keys = 0)
    {
        Soft.ShowAmount(soft);
        Hard.ShowAmount(hard);
        Keys.ShowAmount(keys);
        return soft > 0 || hard > 0 || keys > 0;
    }
}
