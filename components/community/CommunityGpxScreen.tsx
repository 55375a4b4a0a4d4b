import { useLocalSearchParams } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FolderOpen from 'lucide-react-native/icons/folder-open';
import Lock from 'lucide-react-native/icons/lock';
import { StyleSheet, View } from 'react-native';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconTile } from '@/components/ui/IconTile';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { type LibraryRoute, loadGpxLibrary } from '@/lib/community/gpxLibrary';
import { firstParam } from '@/lib/navigation/params';
import { formatDistance, joinFacts, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';

const NONE = <EmptyState Icon={FolderOpen} title="No public routes yet." />;

/** The activities and planned routes of another walker. */
export function CommunityGpxScreen() {
  const walkerId = firstParam(useLocalSearchParams().id);
  const load = useLoad(`library of ${walkerId}`, (signal) => loadGpxLibrary(walkerId, signal));
  const title = load.isLoading ? 'GPX Library' : `${load.value?.name ?? 'User'}'s GPX Library`;
  return (
    <LoadedPage
      load={load}
      failure="Could not load this GPX library."
      header={
        <PageHeader
          icon={<FolderOpen size={20} color={colours.leaf} />}
          title={title}
          backLabel="Back"
          onBack={() => navigation.back('/(tabs)')}
        />
      }
    >
      {({ name, locked, routes }) =>
        locked ? (
          <EmptyState
            Icon={Lock}
            title="GPX Library Hidden"
            text={`${name} has chosen to keep their GPX library private.`}
          />
        ) : (
          <FlatList
            data={routes}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <RouteRow route={item} />}
            contentContainerStyle={styles.list}
            ListEmptyComponent={NONE}
          />
        )
      }
    </LoadedPage>
  );
}

function RouteRow({ route: { id, name, completed, distance, ascent } }: { route: LibraryRoute }) {
  const km = distance > 0 ? formatDistance(distance, { m: null }) : null;
  const parts = [km, `+${roundHalfUp(ascent)}m`, completed ? 'Activity' : 'Planned'];
  const spoken = [name, completed ? 'activity' : 'planned route', km?.replace('km', 'kilometres')];
  return (
    <Press
      aria-label={spoken.filter(Boolean).join(', ')}
      onPress={() => navigation.push(completed ? `/activity/${id}` : `/route/${id}`)}
      style={styles.row}
    >
      <IconTile Icon={FolderOpen} colour={completed ? colours.leaf : colours.violet} size={42} />
      <View style={styles.texts}>
        <Text numberOfLines={1} look="name">
          {name}
        </Text>
        <Text look="small">{joinFacts(parts)}</Text>
      </View>
      <ChevronRight size={18} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: 8, padding: 16 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 14,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1, gap: 2 },
});
