using Common;
using Common.ECS;
using Tharn.Common.WorldState;

namespace Tharn.Tests.Common;

public class TableTests
{
    private readonly Table<Health> _table = new(new Pool<Health>(0));

    [Fact]
    public void IdsStayAscendingWhateverComesAndGoes()
    {
        uint[] ids = [9, uint.MaxValue, 3, 0x80000000, 1, 7];
        foreach (var id in ids.Concat(Enumerable.Range(100, 30).Reverse().Select(id => (uint)id))) _table.Insert(id).MaxHealth = id;

        _table.Delete(id => id is > 100 and < 1000);
        _table.Delete((_, row) => row.MaxHealth == 7);
        _table.Delete(3);
        _table.Delete(4);

        Assert.Equal([1u, 9u, 100u, 0x80000000, uint.MaxValue], _table.Ids.ToArray());
        Assert.All(_table, entry => Assert.Equal((float)entry.Id, entry.Row.MaxHealth));
        Assert.Equal((null, ~2), (_table[8], _table.FindIndex(50)));
    }

    [Fact]
    public void ARowComesBackCleanAndAnExistingOneAsItIs()
    {
        var row = _table.Insert(1);
        row.MaxHealth = 5;
        Assert.Same(row, _table.Insert(1));
        Assert.Equal(5, row.MaxHealth);

        _table.DeleteAt(0);

        Assert.Same(row, _table.Insert(2));
        Assert.Equal(0, row.MaxHealth);
    }

    [Fact]
    public void RowsCanBeDeletedOnAWalkFromTheLastOne()
    {
        for (var id = 1u; id <= 20; id++) _table.Insert(id);

        for (var i = _table.Count - 1; i >= 0; i--)
        {
            if (_table.IdAt(i) % 3 != 0) _table.DeleteAt(i);
        }

        Assert.Equal([3u, 6u, 9u, 12u, 15u, 18u], _table.Ids.ToArray());
        Assert.Throws<IndexOutOfRangeException>(() => _table.CheckIndex(6));
    }

    [Fact]
    public void AListAndItsItemsKeepAnIdentityThatNobodyElseGets()
    {
        var items = new Pool<Damage>(0);
        var lists = new ComponentListPool<Damage>(items, 2, 16);
        var table = new MultiTable<Damage>(lists);
        var first = table.Insert(1);
        var second = table.Insert(2);
        Assert.Equal((17, 18), (first.ListId, second.ListId));

        for (var i = 0; i < 40; i++) first.Add().Amount = i;

        second.Add();
        var moved = first.MoveItemTo(second, 3);
        first.DeleteAt(0);
        Assert.Equal((3f, (ushort)1), (moved.Amount, second.InternalIdAt(1)));
        Assert.Equal([1, 2, 4, 5], first.InternalIds[..4].ToArray().Select(id => (int)id));
        Assert.Equal((38, 39f), (first.Count, first.CmpAt(37).Amount));

        first.Clear();
        first.Add();
        Assert.Equal(40, first.InternalIdAt(0));

        table.Delete(1);
        var again = table.Insert(1);
        Assert.Equal((19, 0), (again.ListId, again.Count));
        again.Add();
        Assert.Equal(0, again.InternalIdAt(0));
    }

    [Fact]
    public void ItemIdentitiesWrapAround()
    {
        var list = new ComponentListPool<Damage>(new Pool<Damage>(0), 1, 0).Get();
        for (var i = 0; i < 65535; i++)
        {
            list.Add();
            list.DeleteAt(0);
        }

        list.Add();
        list.Add();
        Assert.Equal([65535, 0], list.InternalIds.ToArray());
    }
}
