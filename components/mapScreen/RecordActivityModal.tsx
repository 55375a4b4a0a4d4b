import type { LucideIcon } from 'lucide-react-native';
import Anchor from 'lucide-react-native/icons/anchor';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import Wind from 'lucide-react-native/icons/wind';
import { useState } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { ActivityTypeKey } from '@/lib/activityTypes';
import { closeOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { RECORDING_ACTIVITY_TYPES, recordingActivityType } from '@/lib/recording/activityTable';
import { colours } from '@/lib/ui/theme';
import { mayStartRecording, startRecorderWithPlannedRoute } from '@/tasks/routeHandOff';

const RED = '#ef4444';

const ICONS: Record<ActivityTypeKey, LucideIcon> = {
  ...ACTIVITY_TYPE_ICONS,
  canicross: Wind,
  indoor_climbing: Anchor,
  unknown: CircleQuestionMark,
};

/** The button's icon: a filled dot. */
const RecordDot = ({ size = 24, color }: { size?: number; color?: ColorValue }) => (
  <View style={{ width: size / 2, height: size / 2, borderRadius: size / 4, backgroundColor: color }} />
);

function close() {
  pressGuard.armSheetTouchGuard();
  closeOverlay();
}

function startRecordingFromMap(key: ActivityTypeKey) {
  close();
  if (mayStartRecording()) startRecorderWithPlannedRoute(key);
}

export function RecordActivityModal() {
  const [chosen, setChosen] = useState<ActivityTypeKey>('hiking');
  return (
    <BottomSheet
      visible
      staysOpenOnOutsideTap
      title="Begin Recording Activity?"
      closeLabel="Close activity recording options"
      onClose={close}
      footer={
        <View style={styles.buttons}>
          <Button
            kind="outline"
            label="Cancel"
            spoken="Cancel recording"
            style={styles.cancel}
            onPress={close}
          />
          <Button
            label="Start Tracking"
            spoken={`Start tracking ${recordingActivityType(chosen).label}`}
            colour="#dc2626"
            Icon={RecordDot}
            style={styles.start}
            onPress={() => startRecordingFromMap(chosen)}
          />
        </View>
      }
    >
      <View style={styles.sign} />
      <FieldLabel text="Activity type" />
      <View role="radiogroup" style={styles.grid}>
        {RECORDING_ACTIVITY_TYPES.map(({ key, label }) => {
          const Icon = ICONS[key];
          const isChosen = key === chosen;
          const colour = isChosen ? RED : colours.muted;
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={isChosen}
              aria-label={label}
              onPress={() => setChosen(key)}
              style={[styles.cell, isChosen && styles.chosen]}
            >
              <Icon size={22} strokeWidth={1.5} color={colour} />
              <Text style={[styles.cellText, { color: colour }]}>{label}</Text>
            </Press>
          );
        })}
      </View>
      <View style={styles.note}>
        <View style={styles.dot} />
        <Text style={styles.noteText}>GPS access will be requested to track your location.</Text>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sign: {
    alignSelf: 'center',
    width: 52,
    height: 52,
    marginVertical: 8,
    borderRadius: 26,
    backgroundColor: RED,
    boxShadow: '0 0 20px rgba(239,68,68,0.6)',
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  cell: {
    // Three per row.
    flexBasis: '31%',
    flexGrow: 1,
    minHeight: 84,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    padding: 6,
    borderRadius: 16,
    borderWidth: 1.5,
    borderColor: 'transparent',
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  chosen: { borderColor: RED, backgroundColor: 'rgba(239,68,68,0.1)' },
  cellText: { fontSize: 13, fontWeight: '600', textAlign: 'center' },
  note: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#10b981' },
  noteText: { flex: 1, color: colours.muted, fontSize: 13 },
  buttons: { flexDirection: 'row', gap: 10 },
  cancel: { flex: 1 },
  start: { flex: 2 },
});
