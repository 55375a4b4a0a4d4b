import type { LucideIcon } from 'lucide-react-native';
import MapPin from 'lucide-react-native/icons/map-pin';
import MoveUpRight from 'lucide-react-native/icons/move-up-right';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Undo2 from 'lucide-react-native/icons/undo-2';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { type LocationIssue, locateState } from '@/lib/mapScreen/locate';
import { chooseMapBanner, type MapBanner } from '@/lib/mapScreen/mapBanner';
import { mapCamera } from '@/lib/mapScreen/mapCamera';
import { mapLoading } from '@/lib/mapScreen/mapLoading';
import { mapStyle } from '@/lib/mapScreen/mapStyle';
import { regionHighlight } from '@/lib/mapScreen/regionHighlight';
import { mapHillFilter } from '@/lib/mapScreen/summitProgress';
import { mapData } from '@/lib/maps/mapData';
import { routeDraft } from '@/lib/routes/draftAutosave';
import { plannerState } from '@/lib/routes/plannerState';
import { withOpacity } from '@/lib/ui/colour';
import { openPhoneSettings } from '@/lib/ui/phoneSettings';
import { colours } from '@/lib/ui/theme';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { BESIDE_BUTTONS, chrome, EDGE, useRightEdge } from './chromeStyles';
import { useVisibleMapStyle } from './useVisibleMapStyle';

function useBanner(): MapBanner | null {
  const { config, fells } = useStore(mapData);
  const { planningActive, route } = useStore(plannerState);
  const { coverage, styleId } = useVisibleMapStyle();
  const chosenId = useStore(mapStyle, ({ activeStyleId }) => activeStyleId);
  const isStale = useStore(mapLoading, (loading) => loading.isStale);
  return chooseMapBanner({
    ...useStore(routeDraft.state),
    isOnline: useIsOnline(),
    staleMapData: isStale || styleId !== chosenId,
    hasMapData: config !== null && fells !== null,
    straightLineFallbackActive: route.straightLineFallbackActive,
    planningActive,
    offlineCoverage: coverage,
    isRegionShown: useStore(regionHighlight, ({ region }) => region !== null),
    park: useStore(mapCamera, (camera) => camera.park),
  });
}

interface Props {
  top: number;
  /** Shown above the notices. */
  children: ReactNode;
}

/** Notices about the map, one below the other. */
export function MapBanners({ top, children }: Props) {
  const banner = useBanner();
  const issue = useStore(locateState, (state) => state.issue);
  const isRouting = useStore(plannerState, (planner) => planner.isRouting);
  const progress = useStore(mapHillFilter, (choice) => choice.progress);
  return (
    <View style={[styles.column, { top: top + 8, right: useRightEdge(BESIDE_BUTTONS) }]}>
      {children}
      {banner && <TopBanner banner={banner} />}
      {issue && <LocationWarning {...issue} />}
      {isRouting && <Busy text="Calculating route..." />}
      {progress?.loading && <Busy text="Loading your summits…" />}
      {progress?.error && <Warning role="alert" Icon={TriangleAlert} text={progress.error} />}
    </View>
  );
}

const Busy = ({ text }: { text: string }) => (
  <View role="status" style={[styles.pill, chrome.glass, styles.through]}>
    <Spinner isIcon colour={colours.leaf} />
    <Text style={styles.text}>{text}</Text>
  </View>
);

function TopBanner({ banner }: { banner: MapBanner }) {
  switch (banner.kind) {
    case 'draftError':
      return <Warning role="alert" Icon={TriangleAlert} text={banner.text} />;
    case 'limited':
      return <Warning role="status" Icon={banner.isRoute ? MoveUpRight : TriangleAlert} text={banner.text} />;
    case 'draftReady':
      return <Pill Icon={Undo2} text="Draft ready · tap Resume" colour={colours.mint} />;
    case 'park':
      return <Pill Icon={MapPin} text={banner.park.label} colour={banner.park.bannerColour} />;
  }
}

const Warning = ({ role, Icon, text }: { role: 'alert' | 'status'; Icon: LucideIcon; text: string }) => (
  <View role={role} style={[styles.warning, styles.through]}>
    <Icon size={18} color={colours.warning} />
    <Text style={styles.warningText}>{text}</Text>
  </View>
);

const Pill = ({ Icon, text, colour }: { Icon: LucideIcon; text: string; colour: string }) => (
  <View style={[styles.pill, chrome.glass, styles.through, { borderColor: withOpacity(colour, 0.25) }]}>
    <Icon size={15} color={colour} />
    <Text numberOfLines={1} style={[styles.text, { color: colour }]}>
      {text}
    </Text>
  </View>
);

function LocationWarning({ text, isInSettings }: LocationIssue) {
  if (!isInSettings) return <Warning role="alert" Icon={TriangleAlert} text={text} />;
  return (
    <Press onPress={() => void openPhoneSettings('Scarrowden → Location')} style={styles.warning}>
      <TriangleAlert size={18} color={colours.warning} />
      <Text style={styles.warningText}>{text}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  column: {
    position: 'absolute',
    left: EDGE,
    alignItems: 'flex-start',
    gap: 8,
    pointerEvents: 'box-none',
  },
  through: { pointerEvents: 'none' },
  pill: {
    maxWidth: '100%',
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 13,
    paddingVertical: 6,
    borderRadius: 18,
  },
  text: { flexShrink: 1, color: colours.soft, fontSize: 14, fontWeight: '700' },
  warning: {
    maxWidth: '100%',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 13,
    paddingVertical: 9,
    borderRadius: 15,
    borderWidth: 1,
    borderColor: withOpacity(colours.warning, 0.4),
    backgroundColor: 'rgba(45,32,8,0.96)',
  },
  warningText: { flexShrink: 1, color: '#fde68a', fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
