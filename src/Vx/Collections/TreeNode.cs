using System.Collections;

namespace VX.Common.Collections;

/// <summary>A node of a tree. It walks its subtree in depth, and finds what was added below it without walking.</summary>
public class TreeNode<TItem> : IEnumerable<TreeNode<TItem>>
{
    /// <summary>This node, then all that were added below it, in that order.</summary>
    private readonly List<TreeNode<TItem>> _elementsIndex = [];

    /// <summary>Does not add the node to its parent: <see cref="AddChild(TItem)"/> does.</summary>
    public TreeNode(TItem data, TreeNode<TItem>? parent = null)
    {
        Data = data;
        Parent = parent;
        _elementsIndex.Add(this);
    }

    public TItem Data { get; set; }

    public TreeNode<TItem>? Parent { get; set; }

    public ICollection<TreeNode<TItem>> Childs { get; set; } = new List<TreeNode<TItem>>();

    public bool IsRoot => Parent == null;

    public bool IsLeaf => Childs.Count == 0;

    public int Level => Parent == null ? 0 : Parent.Level + 1;

    public TreeNode<TItem> AddChild(TItem child) => AddChild(new TreeNode<TItem>(child));

    /// <summary>Of a whole subtree, only its root can be found from here.</summary>
    public TreeNode<TItem> AddChild(TreeNode<TItem> child)
    {
        child.Parent = this;
        Childs.Add(child);
        for (var node = this; node != null; node = node.Parent) node._elementsIndex.Add(child);

        return child;
    }

    public TreeNode<TItem>? FindTreeNode(Func<TreeNode<TItem>, bool> predicate) => _elementsIndex.FirstOrDefault(predicate);

    public IEnumerator<TreeNode<TItem>> GetEnumerator()
    {
        yield return this;
        foreach (var child in Childs)
        {
            foreach (var node in child) yield return node;
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
