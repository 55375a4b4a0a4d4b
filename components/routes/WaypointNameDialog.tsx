import Check from 'lucide-react-native/icons/check';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { colours } from '@/lib/ui/theme';
import { CentredDialog } from './CentredDialog';

interface Props {
  /** The waypoint to rename. Null closes the dialog. */
  index: number | null;
  onClose: () => void;
}

export function WaypointNameDialog({ index, onClose }: Props) {
  return (
    <CentredDialog label="Waypoint name" visible={index !== null} onClose={onClose}>
      {index !== null && <Form index={index} onClose={onClose} />}
    </CentredDialog>
  );
}

function Form({ index, onClose }: { index: number; onClose: () => void }) {
  const [name, setName] = useState(() => plannerState.getState().waypoints[index]?.name ?? '');
  function commitWaypointRename() {
    routePlanner.renameRouteWaypoint(index, name);
    onClose();
  }
  return (
    <>
      <View style={styles.head}>
        <Text style={styles.eyebrow}>WAYPOINT NAME</Text>
        <Text role="heading" look="heading">
          Give this point a useful name
        </Text>
      </View>
      <TextField
        label="Waypoint name"
        hidesLabel
        autoFocus
        selectTextOnFocus
        value={name}
        onChangeText={setName}
        maxLength={80}
        placeholder="Waypoint"
        returnKeyType="done"
        onSubmitEditing={commitWaypointRename}
      />
      <View style={styles.buttons}>
        <Button kind="outline" label="Cancel" onPress={onClose} style={styles.button} />
        <Button
          Icon={Check}
          label="Save name"
          disabled={!name.trim()}
          onPress={commitWaypointRename}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  head: { gap: 3 },
  eyebrow: { color: colours.leaf, fontSize: 12, fontWeight: '800', letterSpacing: 0.8 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1, paddingHorizontal: 8 },
});
