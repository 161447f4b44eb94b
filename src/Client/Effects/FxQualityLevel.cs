namespace Client.Effects;

/// <summary>How much the machine may draw; a particle system says from which level on it is worth it.</summary>
public enum FxQualityLevel
{
    Low = 0,
    High = 1,
}
