using System.Data.Common;
using System.Globalization;
using System.Reflection;

namespace Movaria.Services.Storage;

/// <summary>
/// Statements with named values, and rows as records. The usual mappers write code while they run, which the
/// precompiled game forbids.
/// </summary>
internal static class Sql
{
    /// <param name="values">Each of its properties is there as <c>@name</c>.</param>
    public static int Execute(this DbConnection data, string statement, object? values = null)
    {
        using DbCommand command = Command(data, statement, values);
        return command.ExecuteNonQuery();
    }

    /// <typeparam name="T">The type of the only column, or a record or tuple with the columns in their order.</typeparam>
    public static List<T> Query<T>(this DbConnection data, string statement, object? values = null)
    {
        using DbCommand command = Command(data, statement, values);
        using DbDataReader reader = command.ExecuteReader();
        List<T> rows = [];
        while (reader.Read())
            rows.Add((T)(reader.FieldCount == 1 ? Column(reader, 0, typeof(T)) : Row(reader, typeof(T)))!);
        return rows;
    }

    public static T QuerySingle<T>(this DbConnection data, string statement, object? values = null) => data.Query<T>(statement, values).Single();

    public static T? QuerySingleOrDefault<T>(this DbConnection data, string statement, object? values = null) =>
        data.Query<T>(statement, values).SingleOrDefault();

    private static DbCommand Command(DbConnection data, string statement, object? values)
    {
        DbCommand command = data.CreateCommand();
        command.CommandText = statement;
        foreach (PropertyInfo property in values?.GetType().GetProperties() ?? [])
        {
            object? value = property.GetValue(values);
            // PostgreSQL refuses it, and the next one to use the same statement would get an error, too.
            if (value is string text && text.Contains('\0'))
                throw new CallFailed(CallError.InvalidArgument, "there is a sign in it that no text has");
            DbParameter parameter = command.CreateParameter();
            parameter.ParameterName = $"@{property.Name}";
            parameter.Value = value ?? DBNull.Value;
            command.Parameters.Add(parameter);
        }

        return command;
    }

    private static object Row(DbDataReader reader, Type type)
    {
        ConstructorInfo constructor = type.GetConstructors().Single();
        return constructor.Invoke([.. constructor.GetParameters().Select(member => Column(reader, member.Position, member.ParameterType))]);
    }

    private static object? Column(DbDataReader reader, int index, Type type) =>
        reader.IsDBNull(index) ? null : Convert.ChangeType(reader.GetValue(index), type, CultureInfo.InvariantCulture);
}
