using Client.Effects;
using Engine;
using Tharn.Common.Logger;
using VX.QualityManager;

namespace Client.Quality;

/// <summary>One preset, as the game reads it. What a configuration leaves out is drawn at its best.</summary>
public sealed record TharnQualitySettings(TharnCommonSettings TharnCommonSettings, TharnEngineSettings TharnEngineSettings)
{
    /// <summary>Everything that decides which shaders are used.</summary>
    public ShaderQuality Shaders => new((int)TharnEngineSettings.SkinWeights, TharnCommonSettings.ShaderLod, TharnCommonSettings.Shadows);
}

/// <summary>How much the game shows. <see cref="ITharnQualityController"/> brings it about.</summary>
public sealed class TharnCommonSettings : FlexibleQualitySetting<TharnCommonSettings>
{
    public bool Shadows { get; init; } = true;

    /// <summary>On the low level, effects leave out what they can do without.</summary>
    public FxQualityLevel FxQuality { get; init; } = FxQualityLevel.High;

    /// <summary>The most detail that shaders may have.</summary>
    public int ShaderLod { get; init; } = 300;

    /// <summary>The most of the window's resolution that is drawn; it gives way to the frame rate where no graphics card draws.</summary>
    public float RenderScale { get; init; } = 1;

    /// <summary>The sounds of a battle that have a place in it.</summary>
    public bool GameplayAudioEnabled { get; init; } = true;

    public override void Apply() => Log.Info($"{Name} common settings has been applied");
}

/// <summary>How the engine draws.</summary>
public sealed class TharnEngineSettings : FlexibleQualitySetting<TharnEngineSettings>
{
    public AnisotropicFiltering AnisotropicFiltering { get; init; }

    public SkinWeights SkinWeights { get; init; } = SkinWeights.FourBones;

    public override void Apply()
    {
        var graphics = Runtime.Current.Graphics;
        (graphics.AnisotropicFiltering, graphics.SkinWeights) = (AnisotropicFiltering, (int)SkinWeights);
        Log.Info($"{Name} engine settings has been applied");
    }
}

/// <summary>How many bones may pull at one vertex.</summary>
public enum SkinWeights
{
    None = 0,
    OneBone = 1,
    TwoBones = 2,
    FourBones = 4,
    Unlimited = 255,
}

/// <summary>When the game changes the quality by itself.</summary>
public sealed class TharnQualityManagerSettings
{
    /// <summary>Frames per second below which it steps down.</summary>
    public int FpsMin { get; init; } = 24;

    /// <summary>Frames per second above which it steps up.</summary>
    public int FpsMax { get; init; } = 29;

    /// <summary>Seconds between two steps.</summary>
    public int CoolDown { get; init; } = 10;
}
