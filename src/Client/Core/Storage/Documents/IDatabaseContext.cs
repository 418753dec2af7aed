namespace Duskhollow;

/// <summary>Keeps records in collections, one for each class. Nothing here throws: what fails is logged and answered with false, nothing or an empty list.</summary>
/// <remarks>A filter is made of conditions such as "time &lt; ?", joined by AND. Each "?" stands for the next of the values.</remarks>
public interface IDatabaseContext
{
    string DatabaseType { get; }

    Task Connect();

    Task Disconnect();

    /// <summary>Adds a record; true when it is a new one.</summary>
    /// <param name="isUpsert">Whether it may replace one with the same key.</param>
    Task<bool> Insert<T>(T value, bool isUpsert)
        where T : BaseEntity;

    /// <summary>Replaces a record; false when there is none with its key.</summary>
    Task<bool> Update<T>(T value)
        where T : BaseEntity;

    Task<bool> Delete<T>(T value)
        where T : BaseEntity;

    Task<bool> Delete<T>(string id)
        where T : BaseEntity;

    Task<bool> DeleteAll<T>()
        where T : BaseEntity;

    Task<T?> FindById<T>(string id)
        where T : BaseEntity;

    /// <summary>All records that fit, in the order of their keys.</summary>
    Task<List<T>> Find<T>(string filter, IReadOnlyList<object> args)
        where T : BaseEntity;

    /// <summary>The first records that fit, those with the highest value of a field first.</summary>
    /// <param name="sort">The field; empty for the order of the keys.</param>
    Task<List<T>> Find<T>(string filter, IReadOnlyList<object> args, string sort, int limit)
        where T : BaseEntity;
}

/// <summary>The records of one class.</summary>
public interface IRepository<T>
    where T : BaseEntity
{
    Task<bool> Insert(T value, bool isUpsert);

    Task<bool> Update(T value);

    Task<bool> Delete(T value);

    Task<T?> FindById(string id);

    Task<List<T>> Find(string filter, IReadOnlyList<object> args);

    Task<List<T>> Find(string filter, IReadOnlyList<object> args, string sort, int limit);
}

/// <inheritdoc/>
public class Repository<T>(IDatabaseContext context) : IRepository<T>
    where T : BaseEntity
{
    public Task<bool> Insert(T value, bool isUpsert) => context.Insert(value, isUpsert);

    public Task<bool> Update(T value) => context.Update(value);

    public Task<bool> Delete(T value) => context.Delete(value);

    public Task<T?> FindById(string id) => context.FindById<T>(id);

    public Task<List<T>> Find(string filter, IReadOnlyList<object> args) => context.Find<T>(filter, args);

    public Task<List<T>> Find(string filter, IReadOnlyList<object> args, string sort, int limit) => context.Find<T>(filter, args, sort, limit);
}
