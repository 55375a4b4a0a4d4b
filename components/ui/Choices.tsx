import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { BottomSheet } from './BottomSheet';
import { Press } from './Press';
import { Text } from './Text';

interface Option<Key> {
  key: Key;
  label: string;
  /** Explains the option. */
  text?: string;
  Icon?: LucideIcon;
}

interface Props<Key> {
  /** Tells screen readers what the user is choosing. */
  question: string;
  options: readonly Option<Key>[];
  chosen: Key | null;
  onChoose: (key: Key) => void;
  colour?: string;
}

/** Radio buttons, one per row, with room for explanations. For a few short labels, use `Segments`. */
export function Choices<Key extends string>(props: Props<Key>) {
  const { question, options, chosen, onChoose, colour = colours.leaf } = props;
  return (
    <View role="radiogroup" aria-label={question}>
      {options.map(({ key, label, text, Icon }, index) => {
        const isChosen = key === chosen;
        return (
          <Press
            key={key}
            role="radio"
            aria-label={label}
            accessibilityHint={text}
            aria-checked={isChosen}
            onPress={() => onChoose(key)}
            style={[styles.row, index > 0 && styles.rule]}
          >
            {Icon && <Icon size={20} color={isChosen ? colour : colours.muted} />}
            <View style={styles.texts}>
              <Text style={[styles.label, isChosen && { color: colour }]}>{label}</Text>
              {text && <Text look="note">{text}</Text>}
            </View>
            <View style={[styles.ring, isChosen && { borderColor: colour }]}>
              {isChosen && <View style={[styles.dot, { backgroundColor: colour }]} />}
            </View>
          </Press>
        );
      })}
    </View>
  );
}

interface SheetProps<Key> extends Omit<Props<Key>, 'question'> {
  title: string;
  /** What screen readers say for the close button. */
  closeLabel?: string;
  visible: boolean;
  onClose: () => void;
}

/** `Choices` in a sheet, which closes when the user has chosen. */
export const ChoiceSheet = <Key extends string>({
  title,
  closeLabel,
  visible,
  onClose,
  onChoose,
  ...choices
}: SheetProps<Key>) => (
  <BottomSheet visible={visible} title={title} closeLabel={closeLabel} onClose={onClose}>
    <Choices
      {...choices}
      question={title}
      onChoose={(key) => {
        onChoose(key);
        onClose();
      }}
    />
  </BottomSheet>
);

const styles = StyleSheet.create({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  rule: { borderTopWidth: 1, borderTopColor: CHARCOAL_BORDER },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  ring: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 12, height: 12, borderRadius: 6 },
});
