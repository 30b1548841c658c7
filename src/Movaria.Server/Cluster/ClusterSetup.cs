using Movaria.Server.Rooms;
using Movaria.Server.Storage;
using Movaria.Services.Storage;
using Orleans.Configuration;

namespace Movaria.Server.Cluster;

/// <summary>
/// Joins this node to the others with the same database. The cluster only knows where each room is; players go to that
/// node directly.
/// </summary>
internal static class ClusterSetup
{
    private const int SignsMissed = 3;

    private static readonly TimeSpan SignOfLife = TimeSpan.FromSeconds(3);

    public static void AddCluster(this WebApplicationBuilder builder, ServerSettings settings)
    {
        builder.Logging.AddFilter("Orleans", LogLevel.Error);
        // It looks after programs outside of the cluster, of which there are none, and reports each node that is gone at great length.
        builder.Logging.AddFilter("Orleans.Runtime.GrainDirectory.ClientDirectory", LogLevel.None);
        builder.UseOrleans(silo =>
        {
            silo.ConfigureEndpoints(settings.NodeHost, settings.NodePort, gatewayPort: 0);
            silo.Configure<ClusterOptions>(options => (options.ClusterId, options.ServiceId) = ("movaria", "movaria"));
            silo.Configure<ClusterMembershipOptions>(options =>
            {
                // A dead node is given up after some seconds, so that its players find a room again.
                options.ProbeTimeout = TimeSpan.FromSeconds(1);
                options.NumMissedProbesLimit = 3;
                options.NumVotesForDeathDeclaration = 1;
                // After a power cut of all nodes, the first one to start waits for the others until their last signs of life are old.
                options.IAmAliveTablePublishTimeout = SignOfLife;
                options.NumMissedTableIAmAliveLimit = SignsMissed;
            });
            // The usual directory loses a part of its entries with each node that dies, also of rooms on other nodes: the next player
            // would open a second room of the name, and not meet who is in the first.
#pragma warning disable ORLEANSEXP003
            silo.AddDistributedGrainDirectory();
#pragma warning restore ORLEANSEXP003
            // By default it keeps a dead node's names closed for a while, in case that node is only cut off and still works. Here that
            // would only keep players waiting: rooms hold nothing that has to last, and a node that was given up ends by itself soon.
            silo.Configure<GrainDirectoryOptions>(options => options.RangeLeaseDuration = TimeSpan.Zero);
            silo.Configure<SiloMessagingOptions>(options => options.ResponseTimeout = TimeSpan.FromSeconds(5));
            silo.Services.AddSingleton<IMembershipTable>(services => new MemberTable(
                ((PostgresDatabase)services.GetRequiredService<Database>()).Source,
                SignOfLife * SignsMissed,
                services.GetRequiredService<ILogger<MemberTable>>()
            ));
        });
        builder.Services.AddSingleton<IRoomDirectory, ClusterRooms>();
    }
}
