import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PageHeader } from '@/components/ui/PageHeader';
import { Segments } from '@/components/ui/Segments';
import { FontScaleLimit } from '@/components/ui/Text';
import { summitChanges } from '@/lib/changes/summitLogged';
import { loadListLibrary } from '@/lib/hills/listLibrary';
import { firstParam } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { RefreshControl } from '@/platform/refreshControl';
import { ListLibrary } from './ListLibrary';
import { RegionLibrary } from './RegionLibrary';

const VIEWS = [
  { key: 'classification', label: 'By Classification' },
  { key: 'region', label: 'By Region' },
] as const;

interface State {
  view: (typeof VIEWS)[number]['key'];
  askedBefore: string;
}

export function FellsScreen() {
  const asked = firstParam(useLocalSearchParams().view) === 'region' ? 'region' : 'classification';
  const [{ view, askedBefore }, setState] = useState<State>({ view: asked, askedBefore: asked });
  // A new link to the other view switches to it, even if the user has picked a view since the last link.
  if (askedBefore !== asked) setState({ view: asked, askedBefore: asked });
  const load = useLoad('lists', loadListLibrary, { outdatedBy: summitChanges });
  const refreshControl = (
    <RefreshControl
      refreshing={load.isLoading && load.value !== undefined}
      onRefresh={load.reload}
      tintColor={colours.leaf}
    />
  );
  return (
    <FontScaleLimit value={1.5}>
      <PageHeader
        title="Explore Fells"
        backLabel="Back to Explore"
        onBack={() => navigation.back('/explore')}
      />
      <View style={styles.switch}>
        <Segments
          options={VIEWS}
          chosen={view}
          onChoose={(next) => setState({ view: next, askedBefore: asked })}
        />
      </View>
      {/* Both stay mounted, so that each keeps its search and filters while the other is shown. */}
      <View style={view === 'classification' ? styles.shown : styles.hidden}>
        <ListLibrary load={load} refreshControl={refreshControl} />
      </View>
      <View style={view === 'region' ? styles.shown : styles.hidden}>
        <RegionLibrary refreshControl={refreshControl} />
      </View>
    </FontScaleLimit>
  );
}

const styles = StyleSheet.create({
  switch: { paddingHorizontal: 16, paddingTop: 12 },
  shown: { flex: 1 },
  hidden: { display: 'none' },
});
