import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { type MemoryPhoto, memoryMonths } from '@/lib/account/memories';
import { formatDate } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useShowMore } from '@/lib/ui/useShowMore';
import { MasonryGrid } from './MasonryGrid';
import { MonthScrollbar } from './MonthScrollbar';
import { useSectionScroll } from './useSectionScroll';

interface Props {
  photos: MemoryPhoto[];
  /** The date that a photo is shown under. */
  dateOf: (photo: MemoryPhoto) => string;
  /** How many photos show at first, and how many more with each press. */
  step: number;
  hasScrollbar?: boolean;
}

/** Photos in sections by month. A press opens one full screen. */
export function MemoryMonths({ photos, dateOf, step, hasScrollbar = false }: Props) {
  const { count: shown, more } = useShowMore(step);
  const [viewed, setViewed] = useState<number | null>(null);
  const list = useRef<ScrollView>(null);
  const months = memoryMonths(photos, shown, dateOf);
  const scroll = useSectionScroll(
    list,
    months.map(({ key }) => key),
  );
  const left = photos.length - shown;
  return (
    <View style={styles.area} onLayout={scroll.onAreaLayout}>
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={!hasScrollbar}
        scrollEventThrottle={16}
        contentContainerStyle={[styles.list, hasScrollbar && styles.besideScrollbar]}
        {...scroll.listeners}
      >
        {months.map(({ key, monthLabel, count, photos: ofMonth }) => (
          <View key={key} onLayout={scroll.onSectionLayout(key)} style={styles.month}>
            <View style={styles.head}>
              <Text role="heading" maxFontSizeMultiplier={1.3} style={styles.title}>
                {monthLabel}
              </Text>
              <View style={styles.rule} />
              <Text style={styles.count}>{count}</Text>
            </View>
            <MasonryGrid
              photos={ofMonth}
              dateOf={dateOf}
              onPress={(photo) => setViewed(photos.findIndex(({ id }) => id === photo.id))}
            />
          </View>
        ))}
        {left > 0 && (
          <Button
            kind="outline"
            label="Show more photos"
            spoken={`Show more memories. ${left} remaining`}
            onPress={more}
            style={styles.more}
          />
        )}
      </ScrollView>
      {hasScrollbar && (
        <MonthScrollbar
          scroll={scroll}
          month={months.find(({ key }) => key === scroll.section)?.shortMonthLabel ?? null}
        />
      )}
      <ActivityPhotoViewer
        photos={photos.map((photo) => ({ ...photo, mediaType: 'image', caption: captionOf(photo, dateOf) }))}
        startIndex={viewed}
        accessibilityContext="Photo"
        onClose={() => setViewed(null)}
      />
    </View>
  );
}

const captionOf = (photo: MemoryPhoto, dateOf: (photo: MemoryPhoto) => string) =>
  [photo.route.name, photo.caption, formatDate(dateOf(photo))].filter(Boolean).join('\n');

const styles = StyleSheet.create({
  area: { flex: 1 },
  list: { gap: 28, paddingHorizontal: 14, paddingTop: 16, paddingBottom: 40 },
  besideScrollbar: { paddingTop: 4, paddingRight: 26 },
  month: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: {
    color: colours.text,
    fontSize: 15,
    fontWeight: '800',
    letterSpacing: 1,
    textTransform: 'uppercase',
  },
  rule: { flex: 1, height: 1, backgroundColor: 'rgba(255,255,255,0.08)' },
  count: {
    minWidth: 28,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    overflow: 'hidden',
    color: colours.leaf,
    backgroundColor: 'rgba(93,122,82,0.22)',
    fontSize: 13,
    fontWeight: '700',
    textAlign: 'center',
  },
  more: { alignSelf: 'center', minWidth: 180 },
});
