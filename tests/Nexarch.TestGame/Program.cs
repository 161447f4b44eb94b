using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;
using Nexarch.Serialization;
using Nexarch.TestGame;

// play FILE PLAYERS TRANSACTIONS [FIRST ...]: plays for all players at once, each from their FIRST transaction on, and names every
//   transaction as soon as it is answered.
// show FILE PLAYER: prints the stored player.
switch (args)
{
    case ["play", var file, var players, var transactions, .. var first]:
    {
        using var storage = SqlStorage.Open(file);
        if (storage.Catalog.GetLatest().Parts.Count == 0) storage.Catalog.Save(CatalogPartId.ValueOf("main"), Game.CreateCatalog());

        var engine = Game.CreateEngine(storage);
        using var output = new StreamWriter(Console.OpenStandardOutput()) { AutoFlush = true };
        var answers = TextWriter.Synchronized(output);
        await Task.WhenAll(Enumerable.Range(0, int.Parse(players)).Select(number => Task.Run(() =>
        {
            var player = engine.SignIn($"player{number}");
            for (var step = first.Length > number ? int.Parse(first[number]) : 0; step < int.Parse(transactions); step++)
            {
                engine.Handle(player, $"tx{step}", Script.CommandOf(step));
                answers.WriteLine($"{number} {step}");
            }
        })));
        return 0;
    }

    case ["show", var file, var player]:
    {
        using var storage = SqlStorage.Open(file);
        Console.WriteLine(Convert.ToHexString(Serializer.PlayerToBytes(Game.CreateEngine(storage).Load(player).Player)));
        return 0;
    }

    default:
        Console.Error.WriteLine("play FILE PLAYERS TRANSACTIONS [FIRST ...], or show FILE PLAYER");
        return 2;
}
