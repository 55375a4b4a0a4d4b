import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { BADGE_ICONS } from '@/components/activities/badgeIcons';
import { Card } from '@/components/ui/Card';
import { Choices } from '@/components/ui/Choices';
import { FIELD_BOX } from '@/components/ui/fieldBox';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { activityTypeLabel, EDITABLE_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { colours } from '@/lib/ui/theme';

const TYPES = EDITABLE_ACTIVITY_TYPE_KEYS.map((key) => ({
  key,
  label: activityTypeLabel(key),
  Icon: BADGE_ICONS[key],
}));

export function DetailsSection({ editor }: { editor: ActivityEditor }) {
  const { name, description, date, time } = useStore(editor.store, ({ form }) => form);
  return (
    <Card title="Activity Details">
      <TextField
        label="Activity name"
        placeholder="Activity name"
        maxLength={100}
        value={name}
        onChangeText={(text) => editor.set({ name: text })}
      />
      <TypeField editor={editor} />
      <Section isField title="Activity date & time">
        <View style={styles.row}>
          <View style={styles.date}>
            <TextField
              hidesLabel
              label="Activity date in year month day format"
              placeholder="YYYY-MM-DD"
              hasMinus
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

function TypeField({ editor }: { editor: ActivityEditor }) {
  const type = useStore(editor.store, ({ form }) => form.activityType);
  const [isOpen, setOpen] = useState(false);
  const label = activityTypeLabel(type);
  return (
    <Section isField title="Activity type">
      <Press
        aria-label={`Activity type: ${label}`}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.type}
      >
        <Text style={styles.typeText}>{label}</Text>
        <Text style={styles.typeText}>▾</Text>
      </Press>
      {isOpen && (
        <Choices
          question="Activity type"
          options={TYPES}
          chosen={type}
          onChoose={(activityType) => {
            editor.set({ activityType });
            setOpen(false);
          }}
        />
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  type: { ...FIELD_BOX, minHeight: 52, justifyContent: 'space-between', paddingHorizontal: 14 },
  typeText: { color: colours.text, fontSize: 16, fontWeight: '500' },
  row: { flexDirection: 'row', gap: 12 },
  // Room for the whole date, also with large text on a small phone.
  date: { flex: 5 },
  time: { flex: 3 },
  note: { color: colours.muted, fontSize: 13, lineHeight: 18 },
});
