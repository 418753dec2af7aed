namespace Duskhollow.Engine;

/// <summary>Answers a list what it shows.</summary>
public interface IListOwner
{
    int GetNumberOfCells(List list);

    /// <summary>Length of a row along the list. 0 hides it; <see cref="List.Auto"/> lets its content decide.</summary>
    float GetCellViewSize(List list, int dataIndex);

    /// <summary>A row from <see cref="List.GetCellView{T}"/>, filled with the data of that number; null leaves its place empty.</summary>
    Component? GetCellView(List list, int dataIndex, int cellIndex);

    /// <summary>By what a row is known again when others have come before it or have gone, such as an id; null: by its number.</summary>
    object? GetKey(int dataIndex) => null;
}
