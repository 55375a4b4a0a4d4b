import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { highestFirst } from '@/lib/activities/cardContent';
import type { CardFell } from '@/lib/activities/cardItem';
import { countWithNoun } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

const MAX_AT_FIRST = 3;

export function CardHills({ fells }: { fells: CardFell[] }) {
  const [isOpen, setOpen] = useState(false);
  const sorted = highestFirst(fells);
  const shown = isOpen ? sorted : sorted.slice(0, MAX_AT_FIRST);
  const hidden = sorted.length - shown.length;
  return (
    <View style={styles.row}>
      {shown.map((fell, at) => (
        <ClassificationPill
          // biome-ignore lint/suspicious/noArrayIndexKey: two hills may share a name, and their order never changes.
          key={at}
          size="sm"
          fell={fell}
          heightM={fell.height}
          color={fell.color}
          onPress={
            fell.slug ? () => navigation.push(`/fell/${encodeURIComponent(fell.slug ?? '')}`) : undefined
          }
        />
      ))}
      {hidden > 0 && (
        <Press
          aria-label={`Show ${countWithNoun(hidden, 'more hill')}`}
          hitSlop={10}
          onPress={() => setOpen(true)}
          style={styles.more}
        >
          <CairnIcon size={10} color={colours.muted} />
          <Text maxFontSizeMultiplier={1.4} style={styles.moreText}>
            +{hidden} more
          </Text>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 999,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  moreText: { color: colours.soft, fontSize: 11, fontWeight: '600' },
});
