import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL, CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  type: RecordingActivityType;
  checked: boolean;
  onPress: () => void;
}

export function ActivityTypeRow({ type: { key, label, color }, checked, onPress }: Props) {
  return (
    <Press
      role="radio"
      aria-label={label}
      aria-checked={checked}
      onPress={onPress}
      style={[styles.row, checked && { backgroundColor: withOpacity(color, 0.16), borderColor: color }]}
    >
      <IconTile Icon={ACTIVITY_TYPE_ICONS[key]} colour={color} size={42} />
      <Text style={[styles.label, checked && styles.checkedLabel]}>{label}</Text>
      <View style={[styles.marker, checked && { backgroundColor: color, borderColor: color }]}>
        {checked && <Check size={18} strokeWidth={3.5} color={CHARCOAL} />}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 62,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 18,
    borderWidth: 1.5,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  label: { flex: 1, color: '#b6c0ce', fontSize: 18, fontWeight: '500' },
  checkedLabel: { color: colours.white, fontWeight: '800' },
  marker: {
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
