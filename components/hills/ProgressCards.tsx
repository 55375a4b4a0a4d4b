import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { type ClassificationSummary, completionOf, listColour } from '@/lib/hills/listLibrary';
import { withOpacity } from '@/lib/ui/colour';
import { createTapGuard } from '@/lib/ui/tapGuard';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { ClassificationIcon } from './ClassificationIcon';

interface Props {
  lists: readonly ClassificationSummary[];
  onOpen: (list: ClassificationSummary) => void;
}

/** The hill lists that the user has started, side by side. The tap guard keeps a swipe from opening one. */
export function ProgressCards({ lists, onOpen }: Props) {
  const [guard] = useState(createTapGuard);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      {...guard.scrollProps}
      style={styles.strip}
      contentContainerStyle={styles.cards}
    >
      {lists.map((list) => {
        const colour = listColour(list.slug);
        const share = completionOf(list);
        return (
          <Press
            key={list.id}
            aria-label={`${list.title}, ${list.baggedFells} of ${list.totalFells} complete`}
            guard={guard}
            onPress={() => onOpen(list)}
            style={[styles.card, { borderColor: withOpacity(colour, 0.3) }]}
          >
            <ClassificationIcon classification={list.slug} size={36} />
            <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.6} look="name">
              {list.title}
            </Text>
            <Text style={styles.total}>
              <Text style={[styles.count, { color: colour }]}>{list.baggedFells}</Text>/{list.totalFells}
            </Text>
            <ProgressBar share={share} colour={colour} />
            <Text look="small">{(share * 100).toFixed(1)}% complete</Text>
          </Press>
        );
      })}
    </ScrollView>
  );
}

/** A placeholder of the same height while the lists load, so that the page below doesn't jump. */
export const ProgressCardsPlaceholder = () => (
  <View aria-hidden style={[styles.strip, styles.cards, styles.toCome]}>
    {[0, 1, 2].map((at) => (
      <View key={at} style={styles.card}>
        <View style={styles.icon} />
        <Text look="name"> </Text>
        <Text style={styles.total}>
          <Text style={styles.count}> </Text>
        </Text>
        <ProgressBar share={0} colour={colours.muted} />
        <Text look="small"> </Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  strip: { flexGrow: 0, marginHorizontal: -16 },
  cards: { gap: 10, paddingHorizontal: 16 },
  card: { width: 156, gap: 6, padding: 14, borderRadius: 18, borderWidth: 1, backgroundColor: CHARCOAL_CARD },
  toCome: { flexDirection: 'row', overflow: 'hidden', opacity: 0.6 },
  icon: { height: 36 },
  total: { color: colours.muted, fontSize: 15, fontWeight: '600' },
  count: { fontSize: 24, fontWeight: '800' },
});
