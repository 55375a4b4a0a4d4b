import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Card } from '@/components/ui/Card';
import { Notice } from '@/components/ui/Notice';
import { SwitchRow } from '@/components/ui/SwitchRow';
import { Text } from '@/components/ui/Text';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import type { VisibilityKey } from '@/lib/activities/editing';
import { colours } from '@/lib/ui/theme';

const DETAILS: [key: VisibilityKey, label: string, text: string][] = [
  ['map', 'Route map', 'Show the route line and map'],
  ['photos', 'Photos & videos', 'Show approved activity media'],
  ['distance', 'Distance', 'Show total distance'],
  ['ascent', 'Elevation', 'Show ascent and descent'],
  ['duration', 'Duration', 'Show moving time'],
  ['pace', 'Pace', 'Show average pace'],
  ['heartRate', 'Heart rate', 'Show heart-rate statistics'],
  ['allowGpxDownload', 'GPX download', 'Let other members download the route'],
];

export function PrivacySection({ editor }: { editor: ActivityEditor }) {
  const { isPrivate, visibility } = useStore(editor.store, ({ form }) => form);
  return (
    <Card title="Privacy & Visibility">
      <SwitchRow
        label="Activity Visibility"
        text={isPrivate ? 'Private — only visible to you' : 'Public — visible in the community feed'}
        spoken="Visible to other members"
        Icon={isPrivate ? EyeOff : Eye}
        colour={isPrivate ? colours.error : colours.mint}
        isOn={!isPrivate}
        onChange={(isPublic) => editor.set({ isPrivate: !isPublic })}
      />
      <View>
        <Text role="heading" style={styles.heading}>
          What other members can see
        </Text>
        {DETAILS.map(([key, label, text]) => (
          <SwitchRow
            key={key}
            label={label}
            text={text}
            spoken={`${label} visible to other members`}
            isOn={visibility[key]}
            onChange={(isOn) => editor.set({ visibility: { ...visibility, [key]: isOn } })}
          />
        ))}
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
  heading: { paddingTop: 6, color: colours.soft, fontSize: 14, fontWeight: '700' },
});
