import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/components/ui/AppTheme';
import { ChoiceSheet } from '@/components/ui/Choices';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { AccountFeed, AccountFeedKind } from '@/lib/account/feeds';
import { readableAccent } from '@/lib/ui/theme';
import { usePagesState } from '@/lib/ui/useLoad';
import { FEED_KINDS } from './feedKinds';

interface Props {
  feed: AccountFeed;
  kind: AccountFeedKind;
  onChoose: (kind: AccountFeedKind) => void;
}

const OPTIONS = (Object.keys(FEED_KINDS) as AccountFeedKind[]).map((key) => {
  const { label, Icon } = FEED_KINDS[key];
  return { key, label, Icon };
});

/** Lets the user choose a feed, and shows how many of its activities are listed. */
export function MyTrailsFilter({ feed, kind, onChoose }: Props) {
  const { accent, accentFaint, accentBorder } = useAppTheme();
  const [isOpen, setOpen] = useState(false);
  const count = usePagesState(feed).items?.length ?? 0;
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
      <ChoiceSheet
        visible={isOpen}
        title="Filter Trails"
        closeLabel="Close trail filters"
        options={OPTIONS}
        chosen={kind}
        colour={colour}
        onChoose={onChoose}
        onClose={() => setOpen(false)}
      />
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
});
