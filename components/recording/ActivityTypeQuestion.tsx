import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { ACTIVITY_TYPE_META, type ActivityTypeKey, ROUTING_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

/** For a walk that was begun as "Not sure yet". */
export function ActivityTypeQuestion({
  onActivityTypeChange,
}: {
  onActivityTypeChange: (key: ActivityTypeKey) => void;
}) {
  return (
    <View style={styles.card}>
      <Text style={styles.title}>What kind of activity was this?</Text>
      <Text style={styles.text}>Choose a type before posting your activity.</Text>
      <View role="radiogroup" style={styles.types}>
        {ROUTING_ACTIVITY_TYPE_KEYS.map((key) => {
          const { label, color } = ACTIVITY_TYPE_META[key];
          return (
            <Press
              key={key}
              role="radio"
              aria-label={label}
              aria-checked={false}
              onPress={() => onActivityTypeChange(key)}
              style={[styles.type, { borderColor: color }]}
            >
              <Text style={[styles.typeText, { color }]}>{label}</Text>
            </Press>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6, padding: 14, borderRadius: 16, backgroundColor: CHARCOAL_ELEVATED },
  title: { color: colours.text, fontSize: 17, fontWeight: '800' },
  text: { color: colours.soft, fontSize: 14 },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 6 },
  type: {
    // Two to a row.
    flexBasis: '45%',
    flexGrow: 1,
    minHeight: 54,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 8,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  typeText: { fontSize: 16, fontWeight: '700', textAlign: 'center' },
});
