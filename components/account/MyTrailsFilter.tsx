import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/components/ui/AppTheme';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { AccountFeed, AccountFeedKind } from '@/lib/account/feeds';
import { colours, readableAccent } from '@/lib/ui/theme';
import { useListed } from '@/lib/ui/useLoad';
import { FEED_KINDS } from './feedKinds';

interface Props {
  feed: AccountFeed;
  kind: AccountFeedKind;
  onChoose: (kind: AccountFeedKind) => void;
}

const KINDS = Object.keys(FEED_KINDS) as AccountFeedKind[];

/** Which of the feeds is shown, and how much of it. */
export function MyTrailsFilter({ feed, kind, onChoose }: Props) {
  const { accent, accentFaint, accentBorder } = useAppTheme();
  const [isOpen, setOpen] = useState(false);
  const count = useListed(feed).items?.length ?? 0;
  const { label, Icon } = FEED_KINDS[kind];
  const colour = readableAccent(accent);
  return (
    <View style={styles.bar}>
      <Press
        aria-label={`Filter activities. Current filter: ${label}`}
        aria-expanded={isOpen}
        onPress={() => setOpen(true)}
        style={[styles.pill, { backgroundColor: accentFaint, borderColor: accentBorder }]}
      >
        <Icon size={16} color={colour} />
        <Text style={[styles.label, { color: colour }]}>{label}</Text>
        <ChevronDown size={16} color={colour} />
      </Press>
      {count > 0 && <Text look="small">{count} shown</Text>}
      <BottomSheet
        visible={isOpen}
        title="Filter Trails"
        closeLabel="Close trail filters"
        onClose={() => setOpen(false)}
      >
        <View role="radiogroup">
          {KINDS.map((each) => {
            const look = FEED_KINDS[each];
            const isOn = each === kind;
            return (
              <Press
                key={each}
                role="radio"
                aria-checked={isOn}
                onPress={() => {
                  onChoose(each);
                  setOpen(false);
                }}
                style={[styles.choice, isOn && { backgroundColor: accentFaint }]}
              >
                <look.Icon size={20} color={isOn ? colour : colours.muted} />
                <Text style={[styles.choiceLabel, isOn && { color: colour, fontWeight: '800' }]}>
                  {look.label}
                </Text>
                {isOn && <View style={[styles.dot, { backgroundColor: colour }]} />}
              </Press>
            );
          })}
        </View>
      </BottomSheet>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  pill: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 22,
    borderWidth: 1,
  },
  label: { fontSize: 15, fontWeight: '700' },
  choice: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  choiceLabel: { flex: 1, color: colours.soft, fontSize: 16, fontWeight: '600' },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
