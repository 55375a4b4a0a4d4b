import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import MapPinned from 'lucide-react-native/icons/map-pinned';
import { useState } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native';
import { EmptyState } from '@/components/ui/EmptyState';
import { Press } from '@/components/ui/Press';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { findRegions, type RegionGroup, type WalkingRegion } from '@/lib/hills/walkingRegions';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

/** The walking regions, grouped by country. A search expands the countries that have a match. */
export function RegionLibrary({ refreshControl }: Pick<ScrollViewProps, 'refreshControl'>) {
  const [text, setText] = useState('');
  const [open, setOpen] = useState<Partial<Record<RegionGroup['id'], boolean>>>({});
  const groups = findRegions(text);
  const isSearching = text.trim() !== '';
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.page}
      refreshControl={refreshControl}
    >
      <Text style={styles.heading}>38 AREAS ACROSS THE UK & IRELAND</Text>
      <SearchField
        label="Search regions"
        placeholder="Search regions, hills or classifications…"
        clearLabel="Clear region search"
        text={text}
        onChangeText={setText}
      />
      {groups.map((group) => (
        <Group
          key={group.id}
          group={group}
          isOpen={isSearching || open[group.id] === true}
          onToggle={() => setOpen({ ...open, [group.id]: !open[group.id] })}
        />
      ))}
      {groups.length === 0 && (
        <EmptyState
          Icon={MapPinned}
          title="No matching areas"
          text="Try a region, hill range or classification name."
        />
      )}
    </ScrollView>
  );
}

interface GroupProps {
  group: RegionGroup;
  isOpen: boolean;
  onToggle: () => void;
}

function Group({ group: { label, color, regions }, isOpen, onToggle }: GroupProps) {
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={styles.group}>
      <Press
        aria-label={`${isOpen ? 'Collapse' : 'Expand'} ${label} regions`}
        aria-expanded={isOpen}
        onPress={onToggle}
        style={styles.head}
      >
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.count}>{regions.length}</Text>
        <Chevron size={20} color={colours.muted} />
      </Press>
      {isOpen && regions.map((region) => <Region key={region.slug} region={region} />)}
    </View>
  );
}

function Region({ region: { slug, name, description, chips, color } }: { region: WalkingRegion }) {
  return (
    <Press
      aria-label={`Open ${name}`}
      onPress={() => navigation.push(`/region/${slug}`)}
      style={styles.region}
    >
      <View style={[styles.bar, { backgroundColor: color }]} />
      <View style={styles.texts}>
        <Text look="title">{name}</Text>
        <Text numberOfLines={2} look="note">
          {description}
        </Text>
        <View style={styles.chips}>
          {chips.map((chip) => (
            <Text key={chip} style={styles.chip}>
              {chip}
            </Text>
          ))}
        </View>
      </View>
      <ChevronRight size={18} color={color} />
    </Press>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: 14, padding: 16, paddingBottom: 40 },
  heading: { color: colours.muted, fontSize: 13, fontWeight: '700', letterSpacing: 1.1 },
  group: { gap: 10 },
  head: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  dot: { width: 12, height: 12, borderRadius: 6 },
  label: { flex: 1, color: colours.text, fontSize: 17, fontWeight: '700' },
  count: { color: colours.muted, fontSize: 15, fontWeight: '600' },
  region: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingVertical: 14,
    paddingRight: 14,
    overflow: 'hidden',
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  bar: { alignSelf: 'stretch', width: 4, marginVertical: -14 },
  texts: { flex: 1, gap: 5 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  chip: {
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 8,
    color: colours.soft,
    backgroundColor: 'rgba(255,255,255,0.06)',
    fontSize: 12,
    fontWeight: '600',
  },
});
