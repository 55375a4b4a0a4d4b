import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { BADGE_ICONS } from '@/components/activities/badgeIcons';
import { Card } from '@/components/ui/Card';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { ACTIVITY_TYPE_META, EDITABLE_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { colours } from '@/lib/ui/theme';

export function DetailsSection({ editor }: { editor: ActivityEditor }) {
  const { name, description, activityType, date, time } = useStore(editor.store, ({ form }) => form);
  return (
    <Card title="Activity Details">
      <TextField
        label="Activity name"
        placeholder="Activity name"
        maxLength={100}
        value={name}
        onChangeText={(text) => editor.set({ name: text })}
      />
      <Section isField title="Activity type">
        <ChipRow label="Activity type" wraps>
          {EDITABLE_ACTIVITY_TYPE_KEYS.map((key) => (
            <Chip
              key={key}
              label={ACTIVITY_TYPE_META[key].label}
              colour={ACTIVITY_TYPE_META[key].color}
              Icon={BADGE_ICONS[key]}
              isOn={key === activityType}
              onPress={() => editor.set({ activityType: key })}
            />
          ))}
        </ChipRow>
      </Section>
      <Section isField title="Activity date & time">
        <View style={styles.row}>
          <View style={styles.date}>
            <TextField
              hidesLabel
              label="Activity date in year month day format"
              placeholder="YYYY-MM-DD"
              keyboardType="numbers-and-punctuation"
              maxLength={10}
              value={date}
              onChangeText={(text) => editor.set({ date: text })}
            />
          </View>
          <View style={styles.time}>
            <TextField
              hidesLabel
              label="Activity time in 24 hour format"
              placeholder="HH:MM"
              keyboardType="numbers-and-punctuation"
              maxLength={5}
              value={time}
              onChangeText={(text) => editor.set({ time: text })}
            />
          </View>
        </View>
        <Text style={styles.note}>Shown in your local time. Changing this also updates summit dates.</Text>
      </Section>
      <TextField
        multiline
        isLong
        label="Description / journal"
        spoken="Activity description or journal"
        placeholder="Write a description or journal entry..."
        maxLength={10_000}
        value={description}
        onChangeText={(text) => editor.set({ description: text })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  date: { flex: 3 },
  time: { flex: 2 },
  note: { color: colours.muted, fontSize: 13, lineHeight: 18 },
});
