using Google.Protobuf;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Tharn.Server.Meta;

public sealed partial class GameMetaContext
{
    private const int MaxAttempts = 7;
    private const int AttemptsToError = 3;
    private const int FirstDelayMs = 1000;
    private const double ResendIntervalS = 60;
    private const double RefusedIntervalS = 3600;

    private readonly UnsentResults _unsentResults = new(resultsFolder);
    private readonly HashSet<string> _sending = [];
    private double _nextResendTime;

    public bool ResultsPending => _unsentResults.HasAny;

    public int RefusedResults => _unsentResults.RefusedCount;

    public void ReportGameResults(string gameId, IEnumerable<IGameMember> players, DirezIrorodedGameStatistics statistics)
    {
        try
        {
            var known = statistics.Players?.Select(player => player.PlayerId).ToHashSet() ?? [];
            var participants = new Dictionary<PlayerId, PlayerSnapshot>();
            foreach (var player in players)
            {
                if (known.Contains(player.Id.Value)) participants[player.Id] = player.Snapshot with { ProtectedPersonalDataInfo = default };
                else Log.Warning($"Player {player.Id} has no stats with matching player ID. Discarding...");
            }

            var result = Api!.EncodeGameResult(new GameId(gameId), participants, statistics);
            _ = Send(_unsentResults.Add(gameId, result), result);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>From time to time, what could not be sent for minutes, or by an earlier process.</summary>
    private void ResendResults()
    {
        if (_nextResendTime > time.UnscaledTime) return;
        _nextResendTime = time.UnscaledTime + ResendIntervalS;
        foreach (var path in _unsentResults.Find()) _ = Send(path);
    }

    /// <param name="result">Null to read it from its file.</param>
    private async Task Send(string path, byte[]? result = null)
    {
        if (!_unsentResults.IsDue(path, time.UnscaledTime)) return;
        lock (_sending)
        {
            if (!_sending.Add(path)) return;
        }

        try
        {
            result ??= await _unsentResults.Read(path).ConfigureAwait(false);
            await Deliver(path, result).ConfigureAwait(false);
        }
        catch (FileNotFoundException)
        {
            // Another process has sent it.
        }
        catch (IOException failure)
        {
            Log.Exception(failure);
        }
        finally
        {
            _unsentResults.ForgetIfGone(path);
            lock (_sending) _sending.Remove(path);
        }
    }

    /// <summary>Tries for some minutes, unless trying again is for nothing.</summary>
    private async Task Deliver(string path, byte[] result)
    {
        var gameId = Path.GetFileNameWithoutExtension(path);
        var delay = FirstDelayMs;
        for (var attempt = 1; attempt <= MaxAttempts; attempt++, delay *= 2)
        {
            try
            {
                var api = Api ?? throw new InvalidOperationException("The server has stopped.");
                await api.SaveGameResult(result).ConfigureAwait(false);
                _unsentResults.Remove(path);
                return;
            }
            catch (Exception failure) when (failure is InvalidProtocolBufferException || result.Length == 0)
            {
                // As after a power cut.
                Log.Error($"The results of game {gameId} can't be read, and are kept in {_unsentResults.SetAside(path)}: {failure.Message}");
                return;
            }
            catch (ServerException failure) when (failure.ErrorCode == ErrorCodes.InvalidRequest)
            {
                // This may be another backend than the one that the match was played for, or an older day of the same.
                if (_unsentResults.Refuse(path, time.UnscaledTime + RefusedIntervalS))
                {
                    Log.Error(
                        $"This backend does not take the results of game {gameId}. "
                        + $"They stay in {path}, and it is asked again every hour: {failure.Message}");
                }

                return;
            }
            catch (Exception failure)
            {
                Log.Fail(
                    $"Error sending game {gameId} results. Retrying in {delay}ms... ({attempt}/{MaxAttempts}):\n{failure}",
                    attempt > AttemptsToError);
            }

            await Task.Delay(delay).ConfigureAwait(false);
        }

        Log.Error($"The results of game {gameId} are kept and sent again later.");
    }
}
