namespace Engine.Desktop;

/// <summary>Names that content and shaders agree on.</summary>
public static class ShaderNames
{
    public const string MainLightShadows = "_MAIN_LIGHT_SHADOWS";
    public const string CascadeAtlas = "VEL_CASCADE_ATLAS";
    public const string NoCustomShadows = "VEL_NO_CUSTOM_SHADOWS";
    public const string StaticShadows = "_STATIC_SHADOWS";
    public const string Vanishing = "_VANISHING";
    public const string Lamps = "_LAMPS";
    public const string GivesWay = "_GIVES_WAY";

    public static readonly int ViewProjection = NameId.Of("_ViewProjection");
    public static readonly int CameraPosition = NameId.Of("_WorldSpaceCameraPos");
    public static readonly int Clearing = NameId.Of("_Clearing");
    public static readonly int FreeSight = NameId.Of("_FreeSight");
    public static readonly int ScreenSize = NameId.Of("_ScreenSize");
    public static readonly int Time = NameId.Of("_Time");
}
