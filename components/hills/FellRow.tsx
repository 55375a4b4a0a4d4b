import Check from 'lucide-react-native/icons/check';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from '@/lib/hills/classificationColours';
import { type HillListFell, hillPlace } from '@/lib/hills/hillRow';
import { withOpacity } from '@/lib/ui/colour';
import { formatDate, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { ClassificationIcon } from './ClassificationIcon';

const BY_HAND = '#c084fc';

interface Props {
  fell: HillListFell;
  /** The slug of the hill list or area that the row belongs to. Only hill lists have an icon. */
  classificationSlug: string;
  /** "#rrggbb". */
  accentColor: string;
  /** Opens the hill's page. */
  onPress?: () => void;
  onToggleManualSummit: () => void;
  /** A request to change the hill's summit is running. */
  toggleBusy: boolean;
}

/** A hill in a list: where it lies, how high it is, and whether it has been climbed. */
export function FellRow(props: Props) {
  const { fell, classificationSlug, accentColor, onPress } = props;
  const place = hillPlace(fell);
  const texts = (
    <>
      {CLASSIFICATION_COLOURS.has(normalizeIconKey(classificationSlug)) && (
        <View style={[styles.icon, { backgroundColor: withOpacity(accentColor, 0.08) }]}>
          <ClassificationIcon classification={classificationSlug} size={28} />
        </View>
      )}
      <View style={styles.texts}>
        <Text numberOfLines={2} look="title">
          {fell.name}
        </Text>
        {place !== '' && (
          <Text numberOfLines={1} look="quiet">
            {place}
          </Text>
        )}
      </View>
      <Text style={[styles.height, { color: accentColor, backgroundColor: withOpacity(accentColor, 0.1) }]}>
        {roundHalfUp(fell.metres)}m
      </Text>
    </>
  );
  return (
    <View style={[styles.row, fell.isBagged && styles.summited]}>
      {onPress ? (
        <Press aria-label={`View ${fell.name}`} onPress={onPress} style={styles.top}>
          {texts}
        </Press>
      ) : (
        <View style={styles.top}>{texts}</View>
      )}
      <View style={styles.status}>
        <SummitState {...props} />
        {fell.bagCount > 1 && <Text style={styles.times}>{fell.bagCount}×</Text>}
      </View>
    </View>
  );
}

/** A summit from a recorded walk is plain text. Otherwise it's a button to log a summit by hand, or to remove one. */
function SummitState({ fell, onToggleManualSummit, toggleBusy }: Props) {
  const { name, isBagged, isManual, baggedAt } = fell;
  if (isBagged && !isManual) {
    const date = baggedAt && (formatDate(baggedAt) ?? 'Date unavailable');
    return (
      <View
        accessible
        aria-label={date ? `Summited ${date}` : 'Summited through an activity'}
        style={styles.state}
      >
        <Check size={15} strokeWidth={3} color={colours.good} />
        <Text style={[styles.stateText, { color: colours.good }]}>Summited{date && ` ${date}`}</Text>
      </View>
    );
  }
  const colour = isManual ? BY_HAND : colours.leaf;
  const Icon = isManual ? Check : Plus;
  return (
    <Press
      aria-label={isManual ? `Remove manual summit for ${name}` : `Mark ${name} as manually summited`}
      accessibilityHint={
        isManual
          ? 'Removes this manually recorded summit'
          : 'Adds this hill to your manually recorded summits'
      }
      aria-busy={toggleBusy}
      disabled={toggleBusy}
      purpose={isManual ? 'remove' : 'mark'}
      onPress={onToggleManualSummit}
      style={styles.state}
    >
      {toggleBusy ? <Spinner isIcon colour={colour} /> : <Icon size={15} strokeWidth={3} color={colour} />}
      <Text style={[styles.stateText, { color: colour }]}>
        {toggleBusy ? 'Updating…' : isManual ? 'Manually Summited' : 'Mark summited'}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    paddingHorizontal: 14,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  summited: { borderColor: 'rgba(74,222,128,0.22)' },
  top: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 12 },
  icon: { width: 44, height: 44, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 1 },
  height: {
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 10,
    fontSize: 14,
    fontWeight: '700',
  },
  status: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  state: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingRight: 12 },
  stateText: { fontSize: 14, fontWeight: '600' },
  times: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    color: colours.good,
    backgroundColor: 'rgba(74,222,128,0.12)',
    fontSize: 13,
    fontWeight: '700',
  },
});
