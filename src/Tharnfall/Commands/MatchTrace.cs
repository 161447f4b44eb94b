using System.Globalization;
using System.Numerics;
using System.Text;
using Tharn.Net;

namespace Tharnfall.Commands;

/// <summary>Draws where everybody walked, seen from above: a picture tells sooner than numbers whether bots play sensibly.</summary>
public sealed class MatchTrace(GameInstance game, string path) : IDisposable
{
    private const int Period = 5;
    private readonly Dictionary<uint, StringBuilder> _ways = [];
    private readonly List<(Vector3 Position, uint Team)> _deaths = [];

    public void Sample()
    {
        var gs = game.CurrentGameState;
        foreach (var (id, dead) in gs.WorldState.Dead)
        {
            if (dead.RespawnTick == gs.Time + gs.RuleBook.GamePlay[1]!.TicksOfDeath)
                _deaths.Add((dead.Position, gs.WorldState.TeamRef[id]!.TeamId));
        }

        if (gs.Time % Period != 0) return;
        foreach (var id in gs.WorldState.Avatar.Ids)
        {
            if (!_ways.TryGetValue(id, out var way)) _ways.Add(id, way = new StringBuilder());
            if (gs.WorldState.CTransform[id] is { } place)
                way.Append(way.Length == 0 || way[^1] == ' ' ? "M" : "L").Append(Point(place.Position));
            else if (way.Length > 0 && way[^1] != ' ') way.Append(' ');
        }
    }

    public void Dispose()
    {
        var gs = game.CurrentGameState;
        var svg = new StringBuilder();
        svg.AppendLine("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-85 -85 170 170\" width=\"1000\" height=\"1000\">");
        svg.AppendLine("<rect x=\"-85\" y=\"-85\" width=\"170\" height=\"170\" fill=\"#2a2d26\"/>");
        DrawObstacles(svg);
        foreach (var id in gs.WorldState.CaptureTower.Ids)
        {
            var place = gs.WorldState.CTransform[id]!.Position;
            svg.AppendLine(Invariant(
                $"<circle cx=\"{place.X:0.0}\" cy=\"{-place.Z:0.0}\" r=\"14\" fill=\"none\" stroke=\"#fff8\" stroke-width=\"0.6\"/>"));
        }

        foreach (var (id, way) in _ways)
        {
            var color = IsFirstTeam(gs.WorldState.TeamRef[id]!.TeamId) ? "#3aa0ff" : "#ff7a1c";
            svg.AppendLine($"<path d=\"{way}\" fill=\"none\" stroke=\"{color}\" stroke-width=\"0.25\" opacity=\"0.6\"/>");
        }

        foreach (var (place, team) in _deaths)
        {
            svg.AppendLine(Invariant(
                $"<circle cx=\"{place.X:0.0}\" cy=\"{-place.Z:0.0}\" r=\"0.9\" fill=\"{(IsFirstTeam(team) ? "#9cf" : "#fc9")}\"/>"));
        }

        svg.AppendLine("</svg>");
        File.WriteAllText(path, svg.ToString());
    }

    private bool IsFirstTeam(uint teamId) => game.CurrentGameState.WorldState.TeamScore.IdAt(0) == teamId;

    private static string Point(Vector3 position) => Invariant($"{position.X:0.0} {-position.Z:0.0}");

    /// <summary>Whatever a ray from above hits well over the ground.</summary>
    private void DrawObstacles(StringBuilder svg)
    {
        for (var x = -80; x < 80; x++)
        {
            for (var z = -80; z < 80; z++)
            {
                var above = new Vector3(x + 0.5f, 60, z + 0.5f);
                if (!game.World.Raycast(
                    above, -Vector3.UnitY, out Tharn.Sim.Physics.HitInfo hit, 100, 1 << Tharn.Sim.Physics.LayerIds.Geometry,
                    true))
                {
                    continue;
                }

                if (hit.Point.Y < 0.7f) continue;
                var shade = (int)Math.Clamp(70 + hit.Point.Y * 8, 70, 160);
                svg.AppendLine($"<rect x=\"{x}\" y=\"{-z - 1}\" width=\"1.05\" height=\"1.05\" fill=\"rgb({shade},{shade - 10},{shade - 25})\"/>");
            }
        }
    }

    private static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
