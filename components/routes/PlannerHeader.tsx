import Pencil from 'lucide-react-native/icons/pencil';
import Plus from 'lucide-react-native/icons/plus';
import RouteIcon from 'lucide-react-native/icons/route';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text, TextInput } from '@/components/ui/Text';
import { confirm } from '@/lib/confirm';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { MAX_ROUTE_WAYPOINTS } from '@/lib/routes/waypoints';
import { countWithNoun } from '@/lib/ui/format';
import { colours, fontFace } from '@/lib/ui/theme';

const MAX_NAME_LENGTH = 200;

function hintFor(count: number): string {
  if (count === 0) return 'Tap map to add your first waypoint';
  const waypoints = countWithNoun(count, 'waypoint');
  if (count > MAX_ROUTE_WAYPOINTS) return `${waypoints} · Loop complete`;
  return count === MAX_ROUTE_WAYPOINTS
    ? `${waypoints} · Tap S to loop or remove a point`
    : `${waypoints} · Tap map to continue`;
}

async function confirmStartNewRoute(onClose: () => void) {
  const isMeant = await confirm({
    title: 'Start a new route?',
    message: 'This clears the route currently on the map.',
    yes: 'Start new route',
    no: 'Keep current route',
    isDestructive: true,
  });
  if (!isMeant) return;
  routePlanner.clearPlannedRoute();
  onClose();
}

export function PlannerHeader({ onClose }: { onClose: () => void }) {
  const { width, fontScale } = useWindowDimensions();
  const isCompact = width < 380 || fontScale >= 1.6;
  const count = useStore(plannerState, ({ waypoints }) => waypoints.length);
  const startNew = count > 0 && (
    <Button
      kind="danger"
      size="small"
      colour="#fca5a5"
      Icon={Plus}
      label={isCompact ? 'Start a new route' : 'New'}
      spoken="Start a new route"
      onPress={() => confirmStartNewRoute(onClose)}
      style={!isCompact && styles.inRow}
    />
  );
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <RouteIcon size={22} color={colours.leaf} />
        <View style={styles.texts}>
          <RouteName lines={isCompact ? 2 : 1} />
          <Text look="small">{hintFor(count)}</Text>
        </View>
        {!isCompact && startNew}
        <IconButton Icon={X} label="Close route planner" onPress={onClose} />
      </View>
      {isCompact && startNew}
    </View>
  );
}

function RouteName({ lines }: { lines: number }) {
  const name = useStore(plannerState, ({ routeName }) => routeName);
  const [isEditing, setEditing] = useState(false);
  if (isEditing) {
    return (
      <TextInput
        autoFocus
        aria-label="Route name"
        value={name}
        maxLength={Math.max(MAX_NAME_LENGTH, name.length)}
        returnKeyType="done"
        onChangeText={routePlanner.setRouteName}
        onBlur={() => setEditing(false)}
        style={[styles.name, styles.input]}
      />
    );
  }
  return (
    <Press
      aria-label={`Rename route ${name}`}
      hitSlop={{ top: 8, bottom: 4 }}
      onPress={() => setEditing(true)}
      style={styles.rename}
    >
      <Text numberOfLines={lines} style={styles.name}>
        {name || 'Scarrowden Route'}
      </Text>
      <Pencil size={14} color={colours.muted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  header: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  texts: { flex: 1 },
  rename: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, color: colours.text, fontSize: 18, fontWeight: '800' },
  input: {
    minHeight: 32,
    padding: 0,
    fontFamily: fontFace('800'),
    borderBottomWidth: 1.5,
    borderBottomColor: colours.leaf,
  },
  inRow: { alignSelf: 'center' },
});
