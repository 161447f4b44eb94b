using System.Reflection;

namespace Client.Samples;

/// <summary>
/// Fills a screen with made-up things. Write one beside each screen: <c>RewardPopupSample</c> is what <c>./play gallery rewardpopup</c>
/// shows, and one test opens them all in several windows.
/// </summary>
public abstract class ScreenSample
{
    private const string Ending = "Sample";

    /// <summary>The name of the class without its ending, in small letters.</summary>
    public string Name => GetType().Name.Replace(Ending, "", StringComparison.Ordinal).ToLowerInvariant();

    /// <summary>Shown with the lobby's creatures behind it.</summary>
    public virtual bool IsOverLobby => false;

    /// <summary>Shown with this creature behind it, as the player sees one that he has just got; by its number.</summary>
    public virtual int? NewCreature => null;

    /// <summary>Shown over the stage of the creature room, with what the gallery calls so: "stage", or "stage-weapon".</summary>
    public virtual string? CreatureScene => null;

    public abstract void Show(SampleStage stage);

    /// <summary>One of each kind, by their names.</summary>
    public static IReadOnlyDictionary<string, ScreenSample> Find(params IEnumerable<Assembly> assemblies) => assemblies
        .SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => !type.IsAbstract && typeof(ScreenSample).IsAssignableFrom(type))
        .Select(static type => (ScreenSample)Activator.CreateInstance(type)!)
        .ToDictionary(static sample => sample.Name);
}
