import Check from 'lucide-react-native/icons/check';
import MoveUpRight from 'lucide-react-native/icons/move-up-right';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { canExtendRoute } from '@/lib/routes/plannerEdits';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { colours } from '@/lib/ui/theme';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { chrome } from './chromeStyles';
import { useMapControl } from './useMapControl';

export const CHIP_PX = 44;

/** Shows how the next waypoint will be joined to the route, or that the loop is complete. */
export function NextLegChip({ bottom }: { bottom: number }) {
  const planner = useStore(plannerState);
  const control = useMapControl('next-leg');
  const followsPaths = useIsOnline() && planner.nextLegMagnetEnabled;
  if (!canExtendRoute(planner)) {
    return (
      <View {...control} style={[styles.chip, chrome.glass, { bottom }]}>
        <Check size={17} color={colours.leaf} />
        <Text style={styles.text}>Loop complete</Text>
      </View>
    );
  }
  const Icon = followsPaths ? RouteIcon : MoveUpRight;
  const colour = followsPaths ? colours.leaf : colours.orange;
  return (
    <Press
      {...control}
      // Not a switch, because the label already tells the state: "straight line, off" would mean the opposite.
      role="button"
      aria-label={followsPaths ? 'Next leg follows mapped paths' : 'Next leg is a straight line'}
      accessibilityHint="Tap to change how the next waypoint is joined"
      onPress={() => void routePlanner.toggleNextLegMode()}
      style={[styles.chip, chrome.glass, { bottom }, !followsPaths && styles.straight]}
    >
      <Icon size={17} color={colour} />
      <Text style={[styles.text, !followsPaths && { color: colour }]}>
        Next leg: {followsPaths ? 'Follow paths' : 'Straight line'}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: {
    position: 'absolute',
    alignSelf: 'center',
    minHeight: CHIP_PX,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderRadius: 22,
  },
  straight: { borderColor: 'rgba(251,146,60,0.5)', backgroundColor: 'rgba(50,28,12,0.95)' },
  text: { color: colours.text, fontSize: 14, fontWeight: '600' },
});
