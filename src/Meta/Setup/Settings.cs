namespace Tharn.Meta;

/// <summary>Where errors of the catalog's settings stand.</summary>
public static class Settings
{
    public static readonly IErrorLocation ErrorLocation = new CustomErrorLocation("Settings");
}
