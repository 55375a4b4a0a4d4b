import { Fragment, useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Challenge } from '@/lib/account/challenges';
import { BADGE_WIDTH, Badge } from './Badge';
import { BadgePopover, POPOVER_WIDTH } from './BadgePopover';

const EDGE = 14;
const GAP = 10;

interface Props {
  challenge: Challenge;
  colour: string;
}

/** The badges of one ladder, which scroll sideways. A press on a badge opens a popover above it. */
export function BadgeRow({ challenge: { badges, value, unit }, colour }: Props) {
  const [open, setOpen] = useState<string | null>(null);
  /** An estimate until the first popover has been laid out. */
  const [popoverHeight, setPopoverHeight] = useState(150);
  const row = useRef<ScrollView>(null);
  const shown = useRef({ from: 0, width: 0 });

  /** How far the popover reaches to the left of its badge. The outermost ones stay inside the row. */
  const overhang = (index: number) => {
    const excess = POPOVER_WIDTH - BADGE_WIDTH;
    return index === 0 ? 0 : index === badges.length - 1 ? excess : excess / 2;
  };
  const leftOf = (index: number) => EDGE + index * (BADGE_WIDTH + GAP) - overhang(index);

  function toggle(index: number) {
    const { label } = badges[index]!;
    if (label === open) return setOpen(null);
    setOpen(label);
    const left = leftOf(index);
    const { from, width } = shown.current;
    const isCutOff = left < from || left + POPOVER_WIDTH > from + width;
    if (isCutOff) row.current?.scrollTo({ x: Math.max(0, left - (width - POPOVER_WIDTH) / 2) });
  }

  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={32}
      onScroll={({ nativeEvent }) => {
        shown.current.from = nativeEvent.contentOffset.x;
      }}
      onLayout={({ nativeEvent }) => {
        shown.current.width = nativeEvent.layout.width;
      }}
      // Phones cut off whatever reaches out of a scroll view. So with an open popover, the row is taller and
      // lies over the content above it.
      style={[styles.row, open !== null && { marginTop: -popoverHeight }]}
      contentContainerStyle={[styles.badges, open !== null && { paddingTop: popoverHeight }]}
    >
      {badges.map((badge, index) => (
        <Fragment key={badge.label}>
          <Badge badge={badge} colour={colour} isOpen={badge.label === open} onToggle={() => toggle(index)} />
          {badge.label === open && (
            <BadgePopover
              badge={badge}
              value={value}
              unit={unit}
              colour={colour}
              pointerAt={overhang(index) + BADGE_WIDTH / 2}
              onHeight={setPopoverHeight}
              style={{ left: leftOf(index), height: popoverHeight }}
            />
          )}
        </Fragment>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { marginHorizontal: -EDGE },
  badges: { gap: GAP, paddingHorizontal: EDGE },
});
