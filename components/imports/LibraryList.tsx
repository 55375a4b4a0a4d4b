import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import Mountain from 'lucide-react-native/icons/mountain';
import { type ReactElement, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BinRow } from '@/components/activities/BinRow';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconButton } from '@/components/ui/IconButton';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import { activityEdits } from '@/lib/changes/activityEdits';
import {
  type ActivityLibrary,
  type ActivityLibraryItem,
  filterLibrary,
  itemFigures,
  itemType,
  LIBRARY_SORTS,
  type LibrarySection,
  type LibrarySort,
} from '@/lib/imports/library';
import { countWithNoun, formatDate } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useItemsWithEdits, type useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { RefreshControl } from '@/platform/refreshControl';
import { LibraryRow } from './LibraryRow';

const SECTIONS = {
  activities: {
    label: 'My Activities',
    search: 'Search activities',
    one: 'activity',
    many: 'activities',
    empty: ['No activities yet', 'Tap + to upload a GPX file.'],
  },
  planned: {
    label: 'Planned Routes',
    search: 'Search planned routes',
    one: 'planned route',
    many: 'planned routes',
    empty: ['No planned routes yet', 'Save routes in planned mode to see them listed here.'],
  },
  deleted: {
    label: 'Deleted Activities',
    search: 'Search deleted activities',
    one: 'deleted activity',
    many: 'deleted activities',
    empty: ['No deleted activities', 'Deleted activities will show here for a limited time.'],
  },
} as const;

const KEYS = Object.keys(SECTIONS) as LibrarySection[];
/** The bin holds only a few activities, so these are enough. */
const BIN_SORTS: readonly LibrarySort[] = ['date-desc', 'date-asc', 'name-asc'];

interface Props {
  library: ActivityLibrary;
  load: ReturnType<typeof useLoad<ActivityLibrary>>;
  /** Shown above the rows, and scrolls with them. */
  top: ReactElement | false;
}

export function LibraryList({ library, load, top }: Props) {
  const [section, setSection] = useState<LibrarySection>('activities');
  const [text, setText] = useState('');
  const [chosenType, setType] = useState('');
  const [sort, setSort] = useState<LibrarySort>('date-desc');
  const [showsSorts, setShowsSorts] = useState(false);
  const list = useRef<FlatList<ActivityLibraryItem>>(null);
  const completed = useItemsWithEdits(activityEdits, library.activities);
  const items = section === 'activities' ? completed : library[section];
  const types = section === 'activities' ? [...new Set(completed.map(itemType))] : [];
  // The last activity of the chosen type may have been changed or deleted meanwhile. Then show all types again.
  const type = types.find((each) => each === chosenType) ?? '';
  const shown = filterLibrary(items, { section, text, type, sort });
  const { search, one, many, empty } = SECTIONS[section];
  const sorts = LIBRARY_SORTS.filter(({ key }) => section !== 'deleted' || BIN_SORTS.includes(key));
  const [title, hint] =
    text || type ? ['No results', 'Try adjusting your search or filters.'] : [empty[0], empty[1]];

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these changes which activities come first.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [section, text, type, sort]);

  function showType(next: string) {
    setType(next);
    setShowsSorts(false);
  }

  function open(next: LibrarySection) {
    setSection(next);
    showType('');
    if (next === 'deleted' && !BIN_SORTS.includes(sort)) setSort('date-desc');
  }

  function leaveBin({ id }: ActivityLibraryItem, isRestored: boolean) {
    load.change((all) => ({ ...all, deleted: all.deleted.filter((item) => item.id !== id) }));
    // Show the restored activity in its list, unless the user has opened another section meanwhile.
    if (isRestored) setSection((now) => (now === 'deleted' ? 'activities' : now));
  }

  return (
    <>
      <View style={styles.top}>
        <ChipRow label="Section">
          {KEYS.map((key) => (
            <Chip
              key={key}
              label={SECTIONS[key].label}
              spoken={`Show ${SECTIONS[key].label.toLowerCase()}`}
              isOn={key === section}
              onPress={() => open(key)}
            />
          ))}
        </ChipRow>
        <Text style={styles.count}>
          {shown.length < items.length
            ? `${shown.length} of ${items.length}`
            : countWithNoun(items.length, one, many)}
        </Text>
        <View style={styles.line}>
          <View style={styles.search}>
            <SearchField
              label={search}
              placeholder={`${search}…`}
              clearLabel="Clear activity search"
              text={text}
              onChangeText={setText}
            />
          </View>
          <IconButton
            Icon={ArrowUpDown}
            label="Sort activities"
            isOn={showsSorts}
            onPress={() => setShowsSorts(!showsSorts)}
          />
        </View>
        {showsSorts && (
          <ChipRow label="Sort by" wraps>
            {sorts.map(({ key, label }) => (
              <Chip
                key={key}
                label={label}
                spoken={`Sort by ${label}`}
                isOn={key === sort}
                onPress={() => {
                  setSort(key);
                  setShowsSorts(false);
                }}
              />
            ))}
          </ChipRow>
        )}
        {types.length > 1 && (
          <ChipRow label="Activity type">
            <Chip
              label="All types"
              spoken="Show all activity types"
              isOn={!type}
              onPress={() => showType('')}
            />
            {types.map((key) => (
              <Chip
                key={key}
                label={activityTypeLabel(key)}
                spoken={`Filter by ${activityTypeLabel(key)}`}
                colour={activityTypeColor(key)}
                isOn={key === type}
                onPress={() => showType(key)}
              />
            ))}
          </ChipRow>
        )}
      </View>
      <FlatList
        ref={list}
        data={shown}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        refreshControl={
          <RefreshControl refreshing={load.isLoading} onRefresh={load.reload} tintColor={colours.leaf} />
        }
        renderItem={({ item }) =>
          section === 'deleted' ? (
            <DeletedRow
              item={item}
              isImperial={library.isImperial}
              onRemoved={(isRestored) => leaveBin(item, isRestored)}
            />
          ) : (
            <LibraryRow item={item} isPlanned={section === 'planned'} isImperial={library.isImperial} />
          )
        }
        ListHeaderComponent={top || null}
        ListEmptyComponent={
          // While the list reloads, it may still lack an activity that was just added.
          load.isOutdated && !load.error && items.length === 0 ? (
            <Spinner fills />
          ) : (
            <EmptyState Icon={Mountain} title={title} text={hint} />
          )
        }
      />
    </>
  );
}

interface DeletedRowProps {
  item: ActivityLibraryItem;
  isImperial: boolean;
  onRemoved: (isRestored: boolean) => void;
}

function DeletedRow({ item, isImperial, onRemoved }: DeletedRowProps) {
  const deletedAt = item.deletedAt ?? item.createdAt ?? '';
  const date = formatDate(deletedAt);
  return (
    <BinRow
      activity={{ ...item, deletedAt }}
      libraryTexts={[
        date ? `Deleted ${date}` : '',
        itemFigures({ ...item, ascent: 0, duration: 0 }, isImperial),
      ]}
      onRemoved={onRemoved}
    />
  );
}

const styles = StyleSheet.create({
  top: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 8 },
  list: { flexGrow: 1, gap: 10, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 40 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  search: { flex: 1 },
  count: { color: colours.muted, fontSize: 14, fontWeight: '600' },
});
