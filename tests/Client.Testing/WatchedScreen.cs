using System.Reflection;
using Client.View;

namespace Client.Testing;

/// <summary>A screen that nobody has built, and what it was told.</summary>
public class WatchedScreen : ScreenStandIn, IDisposable
{
    /// <summary>The place that showed it is gone. The next one may show it again.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>What each member was last called with.</summary>
    public Dictionary<string, object?[]?> Told { get; } = [];

    /// <summary>What members say in place of nothing.</summary>
    public Dictionary<string, object> Answers { get; } = [];

    public Dictionary<string, Action> Reactions { get; } = [];

    public static new T Create<T>() where T : class => Create<T, WatchedScreen>();

    void IDisposable.Dispose()
    {
        HasLeft = true;
        ((IWindow)this).Hide();
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        Told[targetMethod!.Name] = args;
        Reactions.GetValueOrDefault(targetMethod.Name)?.Invoke();
        var answer = base.Invoke(targetMethod, args);
        return Answers.GetValueOrDefault(targetMethod.Name, answer!);
    }
}
