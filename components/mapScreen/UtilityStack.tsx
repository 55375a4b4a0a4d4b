import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { locateState, locateUser } from '@/lib/mapScreen/locate';
import { mapCamera, zoomBy } from '@/lib/mapScreen/mapCamera';
import { openOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { regionHighlight } from '@/lib/mapScreen/regionHighlight';
import { plannerState } from '@/lib/routes/plannerState';
import { colours } from '@/lib/ui/theme';
import { BAR_BOTTOM, chrome } from './chromeStyles';
import { returnToPlottedRoute } from './returnToRoute';
import { useMapControl } from './useMapControl';

const press = (act: () => void) => () => {
  pressGuard.suppressMapPresses();
  act();
};

export function UtilityStack({ top }: { top: number }) {
  const { isBusy, isLocated } = useStore(locateState);
  const { planningActive, route } = useStore(plannerState);
  const isRegionShown = useStore(regionHighlight, ({ region }) => region !== null);
  return (
    <View
      {...useMapControl('utilities')}
      style={[styles.stack, chrome.glass, { top: top + 8 }, (isLocated || isBusy) && styles.located]}
    >
      <IconButton
        Icon={LocateFixed}
        label="Centre map on my location"
        colour={isLocated ? colours.leaf : colours.soft}
        isBusy={isBusy}
        onPress={press(locateUser)}
      />
      {planningActive && route.line.length > 0 && !isRegionShown && (
        <IconButton
          Icon={RouteIcon}
          label="Return to plotted route"
          colour="#86efac"
          onPress={press(returnToPlottedRoute)}
        />
      )}
      <IconButton Icon={Plus} label="Zoom in" colour={colours.soft} onPress={press(() => zoomBy(1))} />
      <IconButton Icon={Minus} label="Zoom out" colour={colours.soft} onPress={press(() => zoomBy(-1))} />
      <ZoomLabel />
    </View>
  );
}

/** A separate component, so that moving the map re-renders nothing else. */
function ZoomLabel() {
  const zoom = useStore(mapCamera, (camera) => camera.zoom);
  return (
    <View accessible style={styles.zoom}>
      <Text style={styles.zoomWord}>ZOOM</Text>
      <Text style={styles.zoomValue}>{zoom.toFixed(1)}</Text>
    </View>
  );
}

export function HelpButton({ bottom }: { bottom: number }) {
  const { width, height } = useWindowDimensions();
  return (
    <View
      {...useMapControl('help')}
      style={[styles.help, chrome.glass, width > height ? styles.besideBar : { bottom }]}
    >
      <IconButton
        Icon={CircleQuestionMark}
        label="Open map help"
        colour={colours.soft}
        onPress={press(() => openOverlay({ kind: 'help' }))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { position: 'absolute', right: 14, width: 48, alignItems: 'center', borderRadius: 24 },
  located: { borderColor: colours.action },
  zoom: { alignItems: 'center', paddingTop: 2, paddingBottom: 10 },
  zoomWord: { color: colours.muted, fontSize: 8, fontWeight: '700', letterSpacing: 0.8 },
  zoomValue: { color: colours.soft, fontSize: 13, fontWeight: '700', fontVariant: ['tabular-nums'] },
  help: { position: 'absolute', right: 14, borderRadius: 24 },
  /** In landscape there is no room above the bar, but there is some beside it. */
  besideBar: { bottom: BAR_BOTTOM + 7 },
});
