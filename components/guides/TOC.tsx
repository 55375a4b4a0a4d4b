import BookOpen from 'lucide-react-native/icons/book-open';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  headings: string[];
  /** The index of the heading that the user is reading. */
  activeIdx?: number;
  onPress: (heading: number) => void;
}

/** The table of contents. Tapping an entry scrolls to its heading. The current heading is highlighted. */
export function TOC({ headings, activeIdx = 0, onPress }: Props) {
  const [isOpen, setOpen] = useState(true);
  if (headings.length === 0) return null;
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={styles.box}>
      <Press
        aria-label={`${isOpen ? 'Collapse' : 'Expand'} article contents`}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.head}
      >
        <BookOpen size={18} color={colours.leaf} />
        <Text style={styles.title}>CONTENTS</Text>
        <Chevron size={20} color={colours.muted} />
      </Press>
      {isOpen &&
        headings.map((heading, index) => {
          const isActive = index === activeIdx;
          return (
            <Press
              // biome-ignore lint/suspicious/noArrayIndexKey: the index is what identifies a heading.
              key={index}
              aria-label={`Go to ${heading}`}
              aria-current={isActive || undefined}
              aria-selected={isActive}
              onPress={() => onPress(index)}
              style={[styles.entry, isActive && styles.active]}
            >
              <Text maxFontSizeMultiplier={1.3} style={[styles.number, isActive && styles.activeNumber]}>
                {index + 1}
              </Text>
              <Text numberOfLines={2} style={[styles.heading, isActive && styles.activeHeading]}>
                {heading}
              </Text>
            </Press>
          );
        })}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    marginHorizontal: 16,
    marginTop: 16,
    overflow: 'hidden',
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  head: { minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 14 },
  title: { flex: 1, color: colours.leaf, fontSize: 13, fontWeight: '800', letterSpacing: 1 },
  entry: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderLeftWidth: 3,
    borderLeftColor: 'transparent',
  },
  active: { borderLeftColor: colours.action, backgroundColor: 'rgba(93,122,82,0.12)' },
  number: {
    minWidth: 26,
    overflow: 'hidden',
    borderRadius: 13,
    borderWidth: 1,
    borderColor: colours.faint,
    color: colours.muted,
    fontSize: 13,
    lineHeight: 24,
    fontWeight: '700',
    textAlign: 'center',
  },
  activeNumber: { borderColor: colours.action, backgroundColor: colours.action, color: colours.white },
  heading: { flex: 1, color: colours.muted, fontSize: 15, lineHeight: 20 },
  activeHeading: { color: colours.text, fontWeight: '600' },
});
