using System.Reflection;
using Orleans;
using Orleans.CodeGeneration;
using Orleans.Serialization.Invocation;

namespace Backend.Tests;

/// <summary>While several backends are updated one after the other, old and new ones call each other's grains.</summary>
public sealed class ContractTests
{
    private const string Advice = "Leave each call as it is until a version has landed that doesn't need it; add another one beside it, raise the "
        + "[Version] of its interface, so that its grains live in the new backends, and write it down here.";

    /// <summary>Grain, what Orleans knows the call by, and what travels. Messages in bytes have contracts of their own.</summary>
    private static readonly string[] Approved =
    [
        "ConnectionsGrain 7AF75339 Task End(String)",
        "ConnectionsGrain C11C04FD Task Join(IClientConnections)",
        "DueTasksGrain 54014E46 Task RunDue()",
        "IClientConnections AB3F34C0 Void End(String)",
        "MatchmakerGrain 226D5DFA Task StopHosting(String)",
        "MatchmakerGrain 30E95BA8 Task<Byte[]> Find(String, String, Byte[])",
        "MatchmakerGrain 396493A8 Task<Boolean> Cancel(String)",
        "MatchmakerGrain 60A0112A Task Finish(String)",
        "MatchmakerGrain 61B85821 Task Reject(String, String)",
        "MatchmakerGrain 6E522832 Task ExpectSquad(String, String[])",
        "MatchmakerGrain A28549CC Task<Boolean> Accept(String, String)",
        "MatchmakerGrain AF405B78 Task<Byte[]> HostGames(String, Byte[])",
        "MatchmakerGrain F5747CC0 Task<Boolean> IsWanted(String)",
        "PlayerGrain 171F569A Task<Byte[]> Answer(Byte[])",
        "PlayerGrain 5144A493 Task<String> Obey(String)",
        "PlayerGrain 60E2B77B Task RunTask(String, Int64)",
        "PlayerGrain 639209FD Task SaveGameResult(Byte[], String, String)",
        "SquadGrain 5B724794 Task<Boolean> Create(String, String)",
        "SquadGrain BC746BF3 Task<Byte[]> Answer(String, Byte[], SquadPlayer)",
        "SquadPlayer(Byte[], Int32)",
        "IMatchmakerGrain is of version 2",
    ];

    [Fact]
    public void BackendsOfTwoVersionsUnderstandEachOther()
    {
        var types = typeof(BackendHost).Assembly.GetTypes();
        var calls = types.Where(type => type.IsAssignableTo(typeof(IInvokable))).Select(type =>
        {
            var (id, call) = (type.GetCustomAttributes<CompoundTypeAliasAttribute>().First().Components[^1], Create(type));
            var (callee, method) = (call.GetInterfaceType(), call.GetMethod());
            var grain = types.FirstOrDefault(one => one.IsSubclassOf(typeof(Grain)) && one.IsAssignableTo(callee)) ?? callee;
            var arguments = Describe(method.GetParameters().Select(one => one.ParameterType));
            return $"{grain.Name} {id} {Describe(method.ReturnType)} {method.Name}({arguments})";
        });
        var records = types.Where(type => type.IsDefined(typeof(GenerateSerializerAttribute))).Select(type =>
            $"{type.Name}({Describe(type.GetConstructors()[0].GetParameters().Select(one => one.ParameterType))})");
        var versions = types.Where(type => type.IsInterface && type.IsDefined(typeof(VersionAttribute)))
            .Select(type => $"{type.Name} is of version {type.GetCustomAttribute<VersionAttribute>()!.Version}");
        var actual = calls.Concat(records).Concat(versions).ToList();
        var changes = Approved.Except(actual).Select(line => $"gone: {line}").Concat(actual.Except(Approved).Select(line => $"new: {line}"));
        Assert.True(!changes.Any(), $"Backends of the last version call what is gone. {Advice}\n{string.Join('\n', changes)}");
    }

    private static IInvokable Create(Type type) => (IInvokable)Activator.CreateInstance(type)!;

    private static string Describe(IEnumerable<Type> types) => string.Join(", ", types.Select(Describe));

    private static string Describe(Type type) =>
        type.IsGenericType ? $"{type.Name[..type.Name.IndexOf('`')]}<{Describe(type.GetGenericArguments())}>" : type.Name;
}
