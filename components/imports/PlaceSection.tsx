import MapPin from 'lucide-react-native/icons/map-pin';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { SearchPicker } from '@/components/ui/SearchPicker';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import type { JournalForm } from '@/lib/imports/journalForm';
import { type JournalLocationResult, searchPlaces } from '@/lib/imports/journalPlaces';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

const TEXTS = {
  label: 'Search for a place',
  placeholder: 'Search for a place…',
  none: 'No places found.',
  failure: 'The place search is unavailable. Please try again.',
};

/** Where the day took place. The service uses it to find the weather. */
export function PlaceSection({ form, place }: { form: JournalForm; place: JournalLocationResult | null }) {
  return (
    <Section isField title="Location (optional — for weather)">
      {place ? (
        <View style={styles.chosen}>
          <MapPin size={20} color={colours.leaf} />
          <Text style={[styles.texts, styles.name]}>{place.name}</Text>
          <IconButton Icon={X} label="Clear location" onPress={() => form.change({ place: null })} />
        </View>
      ) : (
        <SearchPicker
          texts={TEXTS}
          waitMs={350}
          ask={searchPlaces}
          idOf={({ displayName, lat, lng }) => `${displayName} ${lat} ${lng}`}
          row={(found, clear) => (
            <Press
              aria-label={`Use location ${found.name}`}
              onPress={() => {
                form.change({ place: found });
                clear();
              }}
              style={styles.row}
            >
              <IconTile Icon={MapPin} colour={colours.leaf} size={34} />
              <View style={styles.texts}>
                <Text style={styles.name}>{found.name}</Text>
                <Text look="small">{found.displayName}</Text>
              </View>
            </Press>
          )}
        />
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  chosen: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6 },
  texts: { flex: 1 },
  name: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
