using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Nexarch.Common.Logging;

namespace Backend.Tests;

/// <summary>Keeps what the whole process logs as errors, but for those of the test's own clients.</summary>
internal sealed class TestLog(string name) : ILog
{
    public static ConcurrentQueue<string> Errors { get; } = [];

    public bool IsDebugEnabled => false;

    public bool IsInfoEnabled => false;

    [ModuleInitializer]
    internal static void Install() => LogSetup.SetLogFactory(new Factory());

    public void Debug(string message)
    {
    }

    public void Info(string message)
    {
    }

    public void Warn(string message)
    {
    }

    public void Error(string message)
    {
        if (!name.StartsWith("Nexarch.Gateway") && !name.StartsWith("Nexarch.GameGateway.Client"))
        {
            Errors.Enqueue($"{name}: {message}");
            Console.Error.WriteLine($"{name}: {message}");
        }
    }

    public void Error(string message, Exception exception) => Error($"{message} {exception}");

    private sealed class Factory : ILogFactory
    {
        public ILog Create(string name) => new TestLog(name);
    }
}
