using MoonSharp.Interpreter;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Lua;

/// <summary>Gives every thread that runs formulas an interpreter of its own, so that nothing needs a lock.</summary>
public static class LuaScriptCache
{
    [ThreadStatic]
    private static LuaScriptCacheEntry? _entry;

    public static DynValue Run(BundleValue value, IReadOnlyDictionary<string, object?> args)
    {
        var script = value.AsString();
        return (_entry ??= new LuaScriptCacheEntry()).Run(script, args);
    }
}
