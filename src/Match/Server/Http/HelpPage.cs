using System.Text;

namespace Tharn.Server;

/// <summary>What an operator sees who opens the management interface in a browser.</summary>
internal static class HelpPage
{
    public static string Create(bool hasCheats)
    {
        var page = new StringBuilder();
        page.AppendLine("<html><head><title>Tharnfall Game Server HTTP API Help page</title></head><body>");
        foreach (var target in (ReadOnlySpan<string>)["/help", "/build_info", "/welcome", "/games"]) Link(target, target);
        Link("/desc", "/desc", " Server Description in JSON format");
        Link("/metrics", "/metrics", " (Metrics in JSON format)");
        Link("/prometheus", "/prometheus", " (Metrics in Prometheus format)");
        Link("/log", "/log", $" (==/log?s={HttpServer.TailSize})");
        page.AppendLine();
        Link("/log?s=50", "/log?s=50");
        Link("/log?s=200", "/log[?s=200]");
        if (hasCheats) AddCheats();
        page.AppendLine("<a>Service:</a><br>");
        Button("/shutdown", "begins no new matches");
        Button("/quick_shutdown", "ends all matches at once");
        return page.AppendLine("</body></html>").ToString();

        void Link(string target, string text, string remark = "") => page.AppendLine($"<a href=\"{target}\">{text}</a>{remark}<br>");

        void Button(string target, string remark) =>
            page.AppendLine($"<form method=\"post\" action=\"{target}\"><button>{target}</button> ({remark})</form>");

        void AddCheats()
        {
            page.AppendLine("<a>Cheats, to be asked for with POST:</a><br>");
            foreach (var command in CheatCommand.All)
            {
                page.AppendLine($"{command.Prefix}{command.Form}<br>");
                if (command != CheatCommand.All[0]) continue;
                page.Append("(kill commands:");
                var kinds = Enum.GetValues<Sim.Systems.CheatKillCommandType>();
                foreach (var kind in kinds) page.Append($"\n                {kind} = {(int)kind}{(kind == kinds[^1] ? ")<br>" : ",")}");
            }
        }
    }
}
