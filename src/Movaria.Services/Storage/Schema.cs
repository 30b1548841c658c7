/*
 * Brings a database to the present table layout, whether it is empty or has stopped at an earlier
 * step. Update reads from the table steps how many entries of Steps have run, runs the rest in
 * order and records each, then makes sure that secrets has a row. SqliteDatabase calls it from its
 * constructor through Work, before it opens a second connection for reading. That transaction
 * commits only when Update returns, so a step that throws leaves neither half-made tables nor a
 * record of itself.
 */
using System.Data.Common;
using System.Security.Cryptography;

namespace Movaria.Services.Storage;

/// <summary>
/// The tables, as numbered steps. Data of any earlier version take the steps they lack. A step that has been published
/// never changes; add another one. All SQL is written so that SQLite and PostgreSQL both take it.
/// </summary>
public static class Schema
{
    /// <summary>
    /// The place in this array is a step's identity: the entry at index 0 is recorded as number 1.
    /// New entries therefore go at the end, since one put in between would shift the numbers, and
    /// existing data would skip it and repeat another. Later entries build on earlier ones: the
    /// second drops tries, which the first has made. A not null column added to a table that may
    /// have rows needs a default, and where the default is wrong for old rows, an update follows,
    /// as for by_link. The view people uses left joins, so a user without nodes still appears, with
    /// nulls.
    /// </summary>
    private static readonly string[] Steps =
    [
        """
            create table users (id text primary key, nickname text not null, search text not null, data text not null);
            create index users_search on users (search);
            create table installations (id text primary key, member text not null references users on delete cascade);
            create index installations_member on installations (member);
            create table tokens (
                hash text primary key, member text not null references users on delete cascade, installation text, until bigint not null);
            create index tokens_member on tokens (member);
            create table challenges (value text primary key, until bigint not null);
            create table logins (name text primary key, member text not null references users on delete cascade, hash text not null);
            create index logins_member on logins (member);
            create table tries (name text primary key, tried bigint not null, since bigint not null);
            create table friends (
                member text not null references users on delete cascade, friend text not null references users on delete cascade,
                since bigint not null, primary key (member, friend));
            create index friends_friend on friends (friend);
            create table requests (
                sender text not null references users on delete cascade, target text not null references users on delete cascade,
                sent bigint not null, primary key (sender, target));
            create index requests_target on requests (target);
            create table invitations (
                sender text not null references users on delete cascade, target text not null references users on delete cascade,
                sent bigint not null, room text not null, primary key (sender, target));
            create index invitations_target on invitations (target);
            create table links (
                id text primary key, member text not null references users on delete cascade,
                type text not null, data text, link text, sent bigint not null);
            create index links_member on links (member);
            create table redeemed (
                link text not null references links on delete cascade, member text not null references users on delete cascade,
                primary key (link, member));
            create index redeemed_member on redeemed (member);
            create table saves (member text primary key references users on delete cascade, data text not null);
            create table nodes (path text primary key, member text not null references users on delete cascade, value text, version bigint not null);
            create index nodes_member on nodes (member);
            create table liveries (fingerprint text primary key, status text not null);
            create table secrets (value text not null);
            create view people as
                select users.id, nickname, data, online.value as online, playing.value as playing, room.value as room
                from users
                left join nodes online on online.path = 'users/' || users.id || '/onlinetime'
                left join nodes playing on playing.path = 'multiplayer/' || users.id || '/onlinetime'
                left join nodes room on room.path = 'multiplayer/' || users.id || '/roomname';
            """,
        """
            alter table tokens drop column installation;
            drop table tries;
            alter table saves add column version bigint not null default 0;
            create table counts (what text primary key, number bigint not null, until bigint not null);
            """,
        // Since when a user has had his name.
        "alter table users add column since bigint not null default 0",
        """
            alter table requests add column by_link bigint not null default 0;
            update requests set by_link = 1 where exists (
                select 1 from redeemed join links on links.id = redeemed.link
                where links.member = requests.sender and redeemed.member = requests.target);
            """,
    ];

    /// <summary>Within a piece of work that no other node does at the same time.</summary>
    public static void Update(DbConnection data)
    {
        // Has to come before the count, which would fail on an empty database without this table;
        // on later starts it changes nothing.
        data.Execute("create table if not exists steps (number bigint primary key)");
        // The count stands for the highest step done, because numbers are added from 1 without
        // gaps. Deleting a row from steps would make a finished step run again.
        int done = data.QuerySingle<int>("select count(*) from steps");
        // Stops before any step touches the data. With four entries, a count of 4 passes and the
        // loop has nothing to do, while 5 throws.
        if (done > Steps.Length)
            throw new InvalidDataException($"the data are from a newer version: step {done}, and this one knows {Steps.Length}");
        // The count is also the index of the first missing entry: with 3 done, only index 3 runs
        // and is recorded as 4; with 0 done, all four run.
        for (int step = done; step < Steps.Length; step++)
        {
            data.Execute(Steps[step]);
            // Belongs in the same transaction as the step itself, or a stop between the two would
            // make the next start repeat it. The primary key refuses a number that is already
            // there.
            data.Execute("insert into steps values (@number)", new { number = step + 1 });
        }

        // Made here, since nodes that start together must have the same.
        data.Execute(
            "insert into secrets select @made where not exists (select 1 from secrets)",
            new { made = Convert.ToHexString(RandomNumberGenerator.GetBytes(32)) }
        );
    }
}
