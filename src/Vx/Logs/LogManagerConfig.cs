using VX.Common.Utils.Constructor;
using VX.Logs.DefaultImplementations;
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>What the log manager starts with: its formatter, its targets and how many log files stay.</summary>
public sealed class LogManagerConfig
{
    private readonly TaggedLogManager _log = TaggedLogManager.ForType<LogManagerConfig>();

    public bool AutoInitialize { get; set; } = true;

    /// <summary>Milliseconds.</summary>
    public int FlushAtAge { get; set; } = Logger.FlushAtAgeDefaultValue;

    public int FlushAtLogsCount { get; set; } = Logger.FlushAtCountDefaultValue;

    /// <summary>Characters.</summary>
    public int FlushAtStrSize { get; set; } = Logger.FlushAtStringSizeDefaultValue;

    /// <summary>How many log files there are after the start, the new one included.</summary>
    public int MaxFileSessions { get; set; } = 2;

    public ConstructorInfo<ILogMessageFormatter>? LogMessageFormatterInfo { get; set; }

    public List<LogTargetInfo>? LogTargetInfos { get; set; }

    public bool InitializeIfNecessary() => AutoInitialize;

    public void Initialize()
    {
        var formatter = CreateInstance<ILogMessageFormatter>(LogMessageFormatterInfo);
        LogManager.Initialize(formatter, FlushAtAge, FlushAtLogsCount, FlushAtStrSize);
        LogManager.ClearTargets(disposeTarget: true);
        foreach (var info in LogTargetInfos ?? [])
        {
            if (!info.HasRequiredDefines()) continue;

            if (info.ConstructorInfo.GetConstructorType() != null && CreateInstance<ILogTarget>(info.ConstructorInfo) is { } target)
                LogManager.AddTarget(target, info.InstantFlush);
            else _log.Warning($"Log target '{info.ConstructorInfo.TypeName}' can't be made");
        }

        if (LogManager.GetLogTarget<TextFileTarget>() is { FolderPath.Length: > 0 } file)
            LogFilesManager.ClearLogFiles(file.FolderPath, MaxFileSessions - 1);
    }

    /// <summary>None when the description can't be followed, for whatever reason.</summary>
    public static T? CreateInstance<T>(ConstructorInfo? constructorInfo)
        where T : class
    {
        try
        {
            return constructorInfo?.CreateInstance<T>();
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>A target and how it is fed.</summary>
    public sealed class LogTargetInfo
    {
        public ConstructorInfo<ILogTarget> ConstructorInfo { get; set; } = new();

        public bool InstantFlush { get; set; } = true;

        /// <summary>True keeps the target to the editor.</summary>
        public bool? IfEngineEditor { get; set; }

        /// <summary>Build symbols that the description was written for; nothing reads them at run time.</summary>
        public string[]? DefineConstraints { get; set; }

        public bool HasRequiredDefines() => IfEngineEditor != true;
    }
}
