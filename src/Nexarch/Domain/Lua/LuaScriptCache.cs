using System.Collections.Concurrent;
using MoonSharp.Interpreter;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Lua;

/// <summary>
/// Gives every run of a formula an interpreter that nobody else uses meanwhile. One takes 4 MB, and formulas run on any thread: so there
/// are as many as ever ran at once, and not one for each thread.
/// </summary>
public static class LuaScriptCache
{
    private static readonly ConcurrentBag<LuaScriptCacheEntry> Idle = [];

    public static DynValue Run(BundleValue value, IReadOnlyDictionary<string, object?> args)
    {
        var script = value.AsString();
        // Every other condition says only this.
        if (script is "true" or "false") return DynValue.NewBoolean(script == "true");

        var entry = Idle.TryTake(out var idle) ? idle : new LuaScriptCacheEntry();
        try
        {
            return entry.Run(script, args);
        }
        finally
        {
            Idle.Add(entry);
        }
    }
}
