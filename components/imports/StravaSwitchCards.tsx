import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { ToggleRow } from '@/components/ui/ToggleRow';
import { useStravaSwitches } from '@/lib/imports/useStravaSwitches';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

const INDIGO = '#818cf8';

/** Cards for what happens automatically with new Strava activities. Only one can be changed at a time. */
export function StravaSwitchCards() {
  const { autoSync, autoRename } = useStravaSwitches({
    title: 'Setting not saved',
    message: 'Your previous Strava setting has been restored. Please try again.',
  });
  const disabled = autoSync.disabled || autoRename.disabled;
  return (
    <>
      <SwitchCard
        {...autoSync}
        disabled={disabled}
        label="Auto-import new activities"
        text={
          autoSync.isOn
            ? 'New Strava activities import automatically when you finish'
            : 'Import activities manually from the list below'
        }
        spoken="Automatically import new Strava activities"
        colour={colours.strava}
      />
      <SwitchCard
        {...autoRename}
        disabled={disabled}
        label="Auto-rename activities"
        text={
          autoRename.isOn
            ? 'Named by summited fells or starting location'
            : 'Activities keep their original Strava name'
        }
        spoken="Automatically rename Strava activities"
        colour={INDIGO}
      />
    </>
  );
}

/** Tinted in its colour while it is on. */
const SwitchCard = ({ colour, ...row }: ComponentProps<typeof ToggleRow> & { colour: string }) => (
  <View
    style={[
      styles.card,
      row.isOn && { backgroundColor: withOpacity(colour, 0.12), borderColor: withOpacity(colour, 0.4) },
    ]}
  >
    <ToggleRow {...row} />
  </View>
);

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: 14,
    paddingVertical: 4,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
});
