import Signpost from 'lucide-react-native/icons/signpost';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import type { RecordingPhaseProps } from './viewTypes';

type Props = Pick<RecordingPhaseProps, 'routeInstruction' | 'routeProgress' | 'plannedRoute'>;

function messageOf({ routeInstruction, routeProgress, plannedRoute }: Props): [string, string?] | null {
  if (routeInstruction) {
    const { instruction, distanceText, name, direction } = routeInstruction;
    const turn = instruction ? `${instruction} ` : '';
    return [`${turn}${distanceText} to ${name}`, `Next point is ${direction}`];
  }
  if (!plannedRoute?.line.length) return null;
  return routeProgress?.status === 'off-route'
    ? ['Away from the planned route. Head towards the route to resume directions.']
    : ['Waiting for first GPS point to calculate live directions.'];
}

/** Tells the user where the planned route goes next. Shows nothing if there is no route. */
export function NextDirectionCard(props: Props) {
  const message = messageOf(props);
  if (!message) return null;
  const [text, more] = message;
  const isOffRoute = props.routeProgress?.status === 'off-route';
  return (
    <View style={[styles.card, isOffRoute && styles.offRoute]}>
      <Signpost size={28} color={isOffRoute ? '#fdba74' : colours.lilac} />
      <View style={styles.texts}>
        <Text style={styles.title}>Next direction</Text>
        <Text numberOfLines={4} style={styles.text}>
          {text}
        </Text>
        {more && <Text style={styles.more}>{more}</Text>}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    // In a low window, such as half of a split screen, "Pause" and "Stop" need the room.
    flexShrink: 1,
    overflow: 'hidden',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(196,181,253,0.4)',
    backgroundColor: '#211d33',
  },
  offRoute: { borderColor: 'rgba(251,146,60,0.6)', backgroundColor: '#33200f' },
  // Always leave room for two lines of text, so that nothing moves when the next turn needs only one.
  texts: { flex: 1, minHeight: 78, justifyContent: 'center' },
  title: {
    color: colours.soft,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
  text: { color: colours.white, fontSize: 17, fontWeight: '700', lineHeight: 22 },
  more: { color: colours.soft, fontSize: 14 },
});
