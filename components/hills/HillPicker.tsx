import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { type PickerTexts, SearchPicker } from '@/components/ui/SearchPicker';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { roundHalfUp } from '@/lib/ui/format';
import type { SearchOptions } from '@/lib/ui/search';
import { colours } from '@/lib/ui/theme';

interface FoundHill {
  name: string;
  metres: number | null;
  /** The list that the hill is best known by, with its "#rrggbb" colour. */
  list: { name: string; colour: string } | null;
}

interface Props<Hill extends FoundHill> extends SearchOptions<Hill[]> {
  texts?: Partial<PickerTexts>;
  without?: readonly string[];
  idOf: (hill: Hill) => string;
  keyOf?: (hill: Hill) => string;
  onPick: (hill: Hill) => void;
  /** What screen readers say for a row, such as "Add fell Catbells". */
  rowLabel: (name: string) => string;
  /** Replaces the usual content of a row. */
  content?: (hill: Hill) => ReactNode;
}

const TEXTS: PickerTexts = {
  label: 'Search for a fell',
  placeholder: 'Search for a fell…',
  none: 'No fells found.',
  failure: 'The fell search is unavailable. Please try again.',
};

/** Finds hills by name. Each choice clears the search. */
export function HillPicker<Hill extends FoundHill>(props: Props<Hill>) {
  const { texts, onPick, rowLabel, content, ...search } = props;
  return (
    <SearchPicker
      {...search}
      texts={{ ...TEXTS, ...texts }}
      row={(hill, clear) => (
        <Press
          // Two hills can share a name, so the label includes the hill list.
          aria-label={[rowLabel(hill.name), hill.list?.name].filter(Boolean).join(', ')}
          onPress={() => {
            onPick(hill);
            clear();
          }}
          style={styles.row}
        >
          {content ? content(hill) : <HillTexts hill={hill} />}
        </Press>
      )}
    />
  );
}

function HillTexts({ hill: { name, metres, list } }: { hill: FoundHill }) {
  const colour = list?.colour ?? colours.muted;
  const detail = [list?.name, metres !== null && `${roundHalfUp(metres)}m`].filter(Boolean).join(' · ');
  return (
    <>
      <View style={[styles.symbol, { borderColor: withOpacity(colour, 0.4) }]}>
        <CairnIcon size={16} color={colour} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.name}>{name}</Text>
        {!!detail && <Text style={[styles.detail, { color: colour }]}>{detail}</Text>}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6 },
  symbol: {
    width: 34,
    height: 34,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
  name: { color: colours.text, fontSize: 16, fontWeight: '600' },
  detail: { fontSize: 13 },
});
