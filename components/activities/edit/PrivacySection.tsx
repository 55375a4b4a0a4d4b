import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Notice } from '@/components/ui/Notice';
import { Text } from '@/components/ui/Text';
import { ToggleRow } from '@/components/ui/ToggleRow';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import type { VisibilityKey } from '@/lib/activities/editing';
import { colours } from '@/lib/ui/theme';

const DETAILS: Record<VisibilityKey, [label: string, text: string]> = {
  map: ['Route map', 'Show the route line and map'],
  photos: ['Photos & videos', 'Show approved activity media'],
  distance: ['Distance', 'Show total distance'],
  ascent: ['Elevation', 'Show ascent and descent'],
  duration: ['Duration', 'Show moving time'],
  pace: ['Pace', 'Show average pace'],
  heartRate: ['Heart rate', 'Show heart-rate statistics'],
  allowGpxDownload: ['GPX download', 'Let other members download the route'],
};
const KEYS = Object.keys(DETAILS) as VisibilityKey[];

export function PrivacySection({ editor }: { editor: ActivityEditor }) {
  const { isPrivate, visibility } = useStore(editor.store, ({ form }) => form);
  return (
    <Card title="Privacy & Visibility">
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text style={styles.label}>Activity Visibility</Text>
          <Text look="note">
            {isPrivate ? 'Private — only visible to you' : 'Public — visible in the community feed'}
          </Text>
        </View>
        <Button
          kind="outline"
          size="small"
          Icon={isPrivate ? EyeOff : Eye}
          colour={isPrivate ? colours.error : colours.good}
          label={isPrivate ? 'Private' : 'Public'}
          spoken={isPrivate ? 'Activity visibility, private' : 'Activity visibility, public'}
          onPress={() => editor.set({ isPrivate: !isPrivate })}
          style={styles.change}
        />
      </View>
      <View>
        <Text role="heading" style={styles.heading}>
          What other members can see
        </Text>
        {KEYS.map((key) => {
          const [label, text] = DETAILS[key];
          return (
            <ToggleRow
              key={key}
              label={label}
              text={text}
              spoken={`${label} visible to other members`}
              isOn={visibility[key]}
              onChange={(isOn) => editor.set({ visibility: { ...visibility, [key]: isOn } })}
            />
          );
        })}
      </View>
      <Notice
        Icon={ShieldCheck}
        title="Start & End Location Hidden"
        tag="Always On"
        text="A random distance is always trimmed from each end of your public route. This is a safety feature and cannot be disabled."
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  change: { alignSelf: 'center' },
  heading: { paddingTop: 6, color: colours.soft, fontSize: 14, fontWeight: '700' },
});
