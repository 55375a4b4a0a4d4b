import type { LucideIcon } from 'lucide-react-native';
import Bug from 'lucide-react-native/icons/bug';
import Lightbulb from 'lucide-react-native/icons/lightbulb';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { FeedbackReport } from '@/lib/tools/report';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Option {
  type: FeedbackReport['type'];
  label: string;
  spoken: string;
  text: string;
  Icon: LucideIcon;
  colour: string;
}

const OPTIONS: readonly Option[] = [
  {
    type: 'issue',
    label: 'Report an issue',
    spoken: 'Report an issue',
    text: 'Something is not working right',
    Icon: Bug,
    colour: colours.error,
  },
  {
    type: 'idea',
    label: 'I have an idea',
    spoken: 'Suggest an idea',
    text: 'Suggest an improvement',
    Icon: Lightbulb,
    colour: colours.violet,
  },
];

interface Props {
  chosen: FeedbackReport['type'];
  onChoose: (type: FeedbackReport['type']) => void;
}

export const ReportType = ({ chosen, onChoose }: Props) => (
  <View role="radiogroup" aria-label="What kind of feedback" style={styles.group}>
    {OPTIONS.map(({ type, label, spoken, text, Icon, colour }) => {
      const isOn = type === chosen;
      return (
        <Press
          key={type}
          role="radio"
          aria-label={spoken}
          accessibilityHint={text}
          aria-checked={isOn}
          onPress={() => onChoose(type)}
          style={[styles.option, isOn && { borderColor: colour, backgroundColor: withOpacity(colour, 0.12) }]}
        >
          <Icon size={22} color={isOn ? colour : colours.muted} />
          <View style={styles.texts}>
            <Text look="name" style={isOn && { color: colour }}>
              {label}
            </Text>
            <Text look="quiet">{text}</Text>
          </View>
        </Press>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  group: { gap: 10 },
  option: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1 },
});
