using Google.Protobuf;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Gateway.Protocol;
using Nexarch.Infrastructure;
using Orleans.Placement;

namespace Backend.Players;

/// <summary>A player's session: one operation after the other, whichever process asks.</summary>
[PreferLocalPlacement]
public sealed class PlayerGrain(IGrainContext context, PlayerOperations operations, OperationThreads threads) : Grain, IPlayerGrain
{
    private readonly PlayerState _state = new(new Session(new PlayerId(context.GrainId.Key.ToString()!)));

    public Task<byte[]> Answer(byte[] request) =>
        threads.Run(() => operations.Answer(_state, Request.Parser.ParseFrom(request)).ToByteArray());

    public Task RunTask(string taskId, long dueAt) => threads.Run(() => operations.RunTask(_state, TaskId.ValueOf(taskId), dueAt));

    private sealed record Session(PlayerId PlayerId) : IPlayerSession;
}
