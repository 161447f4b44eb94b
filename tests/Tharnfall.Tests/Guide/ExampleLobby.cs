using System.Runtime.CompilerServices;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Content;
using Tharnfall.Commands;

namespace Client.Lobby;

/// <summary>The screen that docs/screens.md shows, among the game's own.</summary>
internal static class Example
{
    /// <summary>One for each lobby: others that live in this process press theirs in their own frames.</summary>
    private static readonly ConditionalWeakTable<ILobbyWindow, UIMessage> Presses = [];

    public static IContentSource Templates { get; } =
        new FolderSource(Path.Combine(FolderSource.FindAbove("content").Folder, "..", "tests", "Tharnfall.Tests", "Guide"));

    /// <summary>Screens and what templates name are found in it.</summary>
    [ModuleInitializer]
    internal static void Join() => ContentCommand.Types.Add(typeof(Example).Assembly);

    extension(ILobbyWindow lobby)
    {
        /// <summary>In the place of the member that a button of the lobby has.</summary>
        public bool Exchange => Presses.GetOrCreateValue(lobby).TryGet();
    }

    /// <summary>The lobby with one button more.</summary>
    internal sealed class Lobby : LobbyViewState
    {
        public Lobby(BaseViewStateArgs viewArgs, int? withSlotFadeIn, bool withCameraMove) : base(viewArgs, withSlotFadeIn, withCameraMove)
        {
            Use<Opener>();
            Use<ExchangeUpdater>();
        }
    }

    internal sealed class Opener(IUiRootProvider root, IPrefabsProvider templates, ILobbyWindow lobby) : LobbyUpdater
    {
        public override void Enter(IApplicationModel model)
        {
            var row = root.UiRoot.GetComponentsInChildren<LobbyWidget>()[0].Transform.Find("Help")!;
            if (row.Find("Exchange") is not null) return;
            var button = templates.GetPrefabSync("smalltile.prefab", root.UiRoot)!.Instantiate(row);
            button.Name = "Exchange";
            button.GetComponent<Button>()!.Clicked.AddListener(Presses.GetOrCreateValue(lobby).Set);
        }
    }
}
