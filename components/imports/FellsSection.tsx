import Check from 'lucide-react-native/icons/check';
import Square from 'lucide-react-native/icons/square';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { HillPicker } from '@/components/hills/HillPicker';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import type { JournalForm } from '@/lib/imports/journalForm';
import { type JournalFellResult, searchFells, type TaggedFell } from '@/lib/imports/journalPlaces';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

const LISTS_SHOWN = 3;

const findFells = async (text: string, signal: AbortSignal) =>
  (await searchFells(text, signal)).map((fell) => ({
    ...fell,
    list: fell.classification && { name: fell.classification.label, colour: fell.classification.color },
  }));

/** The hills of the day. Those marked as summited are added to the Summit Log. */
export function FellsSection({ form, fells }: { form: JournalForm; fells: TaggedFell[] }) {
  const change = (fell: TaggedFell, next: TaggedFell[]) =>
    form.change({ fells: fells.flatMap((each) => (each.id === fell.id ? next : each)) });
  return (
    <Section
      isField
      title="Fells Visited (optional)"
      text="Tag fells from your day. Mark only the tops you reached as summited; the journal date will be used in your Summit Log."
    >
      <HillPicker
        texts={{ label: 'Search fells visited', placeholder: 'Search fells…' }}
        ask={findFells}
        waitMs={0}
        // Hills are compared by name, so a name that is tagged already isn't offered again.
        without={fells.map(({ name }) => name)}
        idOf={({ name }) => name}
        keyOf={({ id }) => String(id)}
        rowLabel={(name) => `Add fell ${name}`}
        content={(fell) => <FellIdentity fell={fell} />}
        onPick={({ list, ...fell }) => form.change({ fells: [...fells, { ...fell, summited: false }] })}
      />
      {fells.map((fell) => (
        <Tagged
          key={fell.id}
          fell={fell}
          onToggle={() => change(fell, [{ ...fell, summited: !fell.summited }])}
          onRemove={() => change(fell, [])}
        />
      ))}
    </Section>
  );
}

/** A hill with its height and the lists that it is on. */
function FellIdentity({ fell }: { fell: JournalFellResult }) {
  const { name, metres, classification, classifications } = fell;
  const others = classifications.length - LISTS_SHOWN;
  return (
    <View style={styles.names}>
      <ClassificationPill size="sm" fell={{ name }} heightM={metres || null} color={classification?.color} />
      <View style={styles.lists}>
        {classifications.slice(0, LISTS_SHOWN).map(({ key, label, color }) => (
          <Text
            key={key}
            style={[
              styles.list,
              { color, borderColor: withOpacity(color, 0.3), backgroundColor: withOpacity(color, 0.1) },
            ]}
          >
            {label}
          </Text>
        ))}
        {classifications.length === 0 && <Text look="small">Unclassified</Text>}
        {others > 0 && <Text look="small">+{others}</Text>}
      </View>
    </View>
  );
}

interface TaggedProps {
  fell: TaggedFell;
  onToggle: () => void;
  onRemove: () => void;
}

function Tagged({ fell, onToggle, onRemove }: TaggedProps) {
  const { name, classification, summited } = fell;
  const colour = classification?.color ?? colours.muted;
  const Mark = summited ? Check : Square;
  return (
    <View style={[styles.fell, { borderColor: withOpacity(colour, 0.4) }]}>
      <View style={styles.line}>
        <FellIdentity fell={fell} />
        <IconButton Icon={X} label={`Remove ${name}`} onPress={onRemove} />
      </View>
      <Press
        role="checkbox"
        aria-label={`${name}, add to Summit Log`}
        aria-checked={summited}
        onPress={onToggle}
        style={styles.mark}
      >
        <Mark size={18} color={summited ? colours.good : colours.muted} />
        <Text style={[styles.markText, summited && { color: colours.good }]}>
          {summited ? 'Summited' : 'Mark summit'}
        </Text>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  fell: { paddingLeft: 14, paddingTop: 8, borderRadius: 16, borderWidth: 1, backgroundColor: CHARCOAL_CARD },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  names: { flex: 1, gap: 6, paddingTop: 6 },
  lists: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  list: {
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    borderWidth: 1,
    fontSize: 12,
    fontWeight: '600',
  },
  mark: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  markText: { color: colours.soft, fontSize: 15, fontWeight: '600' },
});
