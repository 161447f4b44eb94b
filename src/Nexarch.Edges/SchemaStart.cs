using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Google.Protobuf.Reflection;

namespace Nexarch;

/// <summary>
/// Schemas are built when they are first needed, by several threads at once where several need theirs. What the library would remember
/// meanwhile, it remembers for all of them without a lock; a schema that failed so would be gone until the process ends.
/// </summary>
internal static class SchemaStart
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Any message may be the first, from any thread.")]
    public static void KeepThreadsApart() => FileDescriptor.DisableExtensionCaching();
}
