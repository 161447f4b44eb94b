namespace Tharn.Net.Gameplay;

public enum EnvironmentType
{
    Debug = 0,
    Release = 1,
}

/// <summary>Which kind of build runs.</summary>
public interface IEnvironmentTypeProvider
{
    EnvironmentType EnvironmentType { get; }
}
