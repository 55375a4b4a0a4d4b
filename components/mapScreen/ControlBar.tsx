import type { LucideIcon } from 'lucide-react-native';
import Layers from 'lucide-react-native/icons/layers';
import RouteIcon from 'lucide-react-native/icons/route';
import Search from 'lucide-react-native/icons/search';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { closeOverlay, type MapPanel, mapScreen, togglePanel } from '@/lib/mapScreen/mapScreen';
import { endRegionHighlight, regionHighlight } from '@/lib/mapScreen/regionHighlight';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { colours } from '@/lib/ui/theme';
import { chrome } from './chromeStyles';
import { returnToPlottedRoute } from './returnToRoute';
import { useMapControl } from './useMapControl';

interface PanelButton {
  kind: MapPanel;
  Icon: LucideIcon | typeof CairnIcon;
  label: string;
  spoken: string;
  /** The button's colour while its panel is open. */
  openColour: string;
}

const PANEL_BUTTONS: PanelButton[] = [
  { kind: 'search', Icon: Search, label: 'Search', spoken: 'Search map', openColour: '#86efac' },
  { kind: 'fells', Icon: CairnIcon, label: 'Fells', spoken: 'Explore fells', openColour: '#f97316' },
  { kind: 'layers', Icon: Layers, label: 'Layers', spoken: 'Map layers', openColour: '#86efac' },
];

/** Starts to plan a route, or resumes the planned one and moves the map to it. */
function plan() {
  closeOverlay();
  endRegionHighlight();
  routePlanner.setOpen(false);
  routePlanner.setPlanning(true);
  returnToPlottedRoute();
}

export function ControlBar({ onHeight }: { onHeight: (px: number) => void }) {
  const open = useStore(mapScreen, ({ overlay }) => overlay?.kind);
  const { waypoints, routeName } = useStore(plannerState);
  const isRegionShown = useStore(regionHighlight, ({ region }) => region !== null);
  const { width, height } = useWindowDimensions();
  const hasPlan = waypoints.length > 0 && !isRegionShown;
  return (
    <View
      role="toolbar"
      {...useMapControl('control-bar', onHeight)}
      style={[chrome.bar, chrome.glass, width > height && chrome.landscape]}
    >
      {PANEL_BUTTONS.map(({ kind, Icon, label, spoken, openColour }) => {
        const isOpen = kind === open;
        const colour = isOpen ? openColour : colours.soft;
        return (
          <Press
            key={kind}
            aria-label={spoken}
            aria-expanded={isOpen}
            onPress={() => togglePanel(kind)}
            style={[styles.button, isOpen && styles.open]}
          >
            <Icon size={22} color={colour} />
            <Text numberOfLines={1} style={[styles.label, { color: colour }]}>
              {label}
            </Text>
          </Press>
        );
      })}
      <Press
        aria-label={hasPlan ? `Resume route ${routeName}` : 'Plan a route'}
        onPress={plan}
        style={[styles.button, styles.route]}
      >
        <RouteIcon size={22} color={hasPlan ? colours.leaf : colours.soft} />
        <Text numberOfLines={1} style={[styles.label, hasPlan && { color: colours.leaf }]}>
          {hasPlan ? 'Resume' : 'Route'}
        </Text>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderRadius: 19,
  },
  open: { backgroundColor: 'rgba(134,239,172,0.1)' },
  route: { backgroundColor: 'rgba(93,122,82,0.22)' },
  label: { color: colours.soft, fontSize: 12, fontWeight: '600' },
});
