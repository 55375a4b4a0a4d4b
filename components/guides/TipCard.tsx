import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Lightbulb from 'lucide-react-native/icons/lightbulb';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  tip: { title: string; body: string };
  accent: string;
}

/** A tip whose text opens when the user taps it. */
export function TipCard({ tip: { title, body }, accent }: Props) {
  const [isOpen, setOpen] = useState(false);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <Press
      aria-expanded={isOpen}
      onPress={() => setOpen(!isOpen)}
      style={[styles.card, isOpen && { borderColor: withOpacity(accent, 0.25) }]}
    >
      <View style={styles.head}>
        <IconTile Icon={Lightbulb} colour={accent} size={34} />
        <Text style={styles.title}>{title}</Text>
        <Chevron size={20} color={colours.muted} />
      </View>
      {isOpen && <Text style={styles.body}>{body}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 12,
    padding: 14,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  body: {
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
    color: colours.soft,
    fontSize: 15,
    lineHeight: 23,
  },
});
