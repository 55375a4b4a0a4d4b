import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

interface Props {
  label: string;
  spoken: string;
  onPress: () => void;
}

/** A back button that stays readable on top of a picture. */
export function BackPill({ label, spoken, onPress }: Props) {
  return (
    <Press aria-label={spoken} onPress={onPress} style={styles.pill}>
      <ChevronLeft size={20} color={colours.white} />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.5} style={styles.label}>
        {label}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    flexShrink: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingLeft: 8,
    paddingRight: 16,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    // Opaque, because text may scroll underneath it.
    backgroundColor: CHARCOAL_ELEVATED,
  },
  label: { flexShrink: 1, color: colours.white, fontSize: 15, fontWeight: '600' },
});
