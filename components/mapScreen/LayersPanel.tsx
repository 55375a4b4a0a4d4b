import type { LucideIcon } from 'lucide-react-native';
import Bus from 'lucide-react-native/icons/bus';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Download from 'lucide-react-native/icons/download';
import Layers from 'lucide-react-native/icons/layers';
import RouteIcon from 'lucide-react-native/icons/route';
import Shield from 'lucide-react-native/icons/shield';
import SquareParking from 'lucide-react-native/icons/square-parking';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { busStopLayer } from '@/lib/mapScreen/busStopLayer';
import { filterCarParks, layerSwitches, switchLayer } from '@/lib/mapScreen/layerSwitches';
import { mapCamera } from '@/lib/mapScreen/mapCamera';
import { openOverlay } from '@/lib/mapScreen/mapScreen';
import { myRouteFeatures, myRoutesLayer } from '@/lib/mapScreen/myRoutesLayer';
import { loadPrivacyZones, privacyZoneLayer } from '@/lib/mapScreen/privacyZoneLayer';
import { BUS_STOP_MIN_ZOOM } from '@/lib/maps/busStops';
import { CAR_PARK_FEES, type CarParkFilter } from '@/lib/maps/carParks';
import { mapOverlays, parkingLoad } from '@/lib/maps/overlays';
import { routeLibrary } from '@/lib/routes/routeLibrary';
import { withOpacity } from '@/lib/ui/colour';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { LayerSwitch } from './LayerSwitch';
import { SheetBody } from './SheetBody';
import { StyleCards } from './StyleCards';

interface HeadingProps {
  Icon: LucideIcon;
  eyebrow: string;
  title: string;
  text?: string;
}

const Heading = ({ Icon, eyebrow, title, text }: HeadingProps) => (
  <View style={styles.heading}>
    <View style={styles.eyebrow}>
      <Icon size={14} color={colours.leaf} />
      <Text style={styles.eyebrowText}>{eyebrow}</Text>
    </View>
    <Text role="heading" look="heading">
      {title}
    </Text>
    {text && <Text style={styles.text}>{text}</Text>}
  </View>
);

export const LayersPanel = () => (
  <SheetBody>
    <Heading
      Icon={Layers}
      eyebrow="BASE MAP"
      title="Choose your map"
      text="Switch the map’s appearance without changing your route or overlays."
    />
    <StyleCards />
    <Heading
      Icon={Layers}
      eyebrow="MAP OVERLAYS"
      title="Add useful details"
      text="Turn information on only when you need it. Your choices stay separate from the base map."
    />
    <CarParks />
    <BusStops />
    <MyRoutes />
    <PrivacyZones />
    <Heading Icon={Download} eyebrow="OFFLINE" title="Prepare before you go" />
    <Press
      aria-label="Offline maps"
      accessibilityHint="Save or manage an offline map area"
      onPress={() => openOverlay({ kind: 'offline' })}
      style={styles.offline}
    >
      <IconTile Icon={Download} colour="#86a67b" size={42} />
      <View style={styles.offlineTexts}>
        <Text look="name">Offline maps</Text>
        <Text style={styles.text}>Save a region or custom area for your trip</Text>
      </View>
      <Text style={styles.manage}>Manage</Text>
      <ChevronRight size={18} color={colours.leaf} />
    </Press>
  </SheetBody>
);

const FILTERS: [filter: CarParkFilter, label: string, colour: string][] = [
  ['all', 'All', '#86efac'],
  ['free', 'Free', CAR_PARK_FEES.free.colour],
  ['paid', 'Paid', CAR_PARK_FEES.paid.colour],
  ['unknown', 'Unknown', CAR_PARK_FEES.unknown.colour],
];

function CarParks() {
  const { showParking: isOn, parkingFeeFilter } = useStore(layerSwitches);
  const carParks = useStore(mapOverlays, ({ parking }) => parking);
  const { isLoading, hasFailed } = useStore(parkingLoad);
  function detail() {
    if (isOn && isLoading && !carParks) return 'Loading car parks...';
    if (isOn && hasFailed) return 'Could not load car parks. Toggle off and on to retry.';
    return carParks ? `${formatCount(carParks.features.length)} loaded` : undefined;
  }
  return (
    <LayerSwitch
      Icon={SquareParking}
      label="Car Parks"
      accent="#22c55e"
      text={detail()}
      isOn={isOn}
      onChange={(next) => switchLayer('showParking', next)}
    >
      {isOn && (
        <View role="radiogroup" style={styles.filters}>
          <Text style={styles.filterTitle}>SHOW CAR PARKS BY COST</Text>
          {FILTERS.map(([filter, label, colour]) => {
            const isChosen = filter === parkingFeeFilter;
            return (
              <Press
                key={filter}
                role="radio"
                aria-checked={isChosen}
                aria-label={`${label} car parks`}
                onPress={() => filterCarParks(filter)}
                style={[styles.filter, isChosen && { backgroundColor: withOpacity(colour, 0.18) }]}
              >
                {filter !== 'all' && <View style={[styles.dot, { backgroundColor: colour }]} />}
                <Text style={[styles.filterText, isChosen && { color: colour }]}>{label.toUpperCase()}</Text>
              </Press>
            );
          })}
        </View>
      )}
    </LayerSwitch>
  );
}

function BusStops() {
  const isOn = useStore(layerSwitches, ({ showBusStops }) => showBusStops);
  const { stops, isLoading, error } = useStore(busStopLayer);
  const zoom = useStore(mapCamera, (camera) => camera.viewport.zoom);
  function detail() {
    if (!isOn) return 'UK-wide · shown when zoomed in';
    if (error) return error;
    if (zoom < BUS_STOP_MIN_ZOOM) return 'Zoom in to view stops';
    return isLoading ? 'Loading visible stops...' : `${formatCount(stops.features.length)} visible`;
  }
  return (
    <LayerSwitch
      Icon={Bus}
      label="Bus Stops"
      accent="#22d3ee"
      text={detail()}
      isOn={isOn}
      onChange={(next) => switchLayer('showBusStops', next)}
    />
  );
}

function MyRoutes() {
  const isOn = useStore(layerSwitches, ({ showSavedRoutes }) => showSavedRoutes);
  const { isLoading, error } = useStore(myRoutesLayer);
  const library = useStore(routeLibrary);
  function detail() {
    if (!isOn) return 'Compare your saved routes on the map';
    if (error) return error;
    if (isLoading || !library.routes) return 'Loading routes...';
    return `${countWithNoun(myRouteFeatures(library).features.length, 'route')} shown`;
  }
  return (
    <LayerSwitch
      Icon={RouteIcon}
      label="My Routes"
      accent="#8b8cf4"
      text={detail()}
      isOn={isOn}
      onChange={(next) => switchLayer('showSavedRoutes', next)}
    />
  );
}

function PrivacyZones() {
  const isOn = useStore(layerSwitches, ({ showPrivacyZones }) => showPrivacyZones);
  const { zones, isKnown, isLoading, error, notice } = useStore(privacyZoneLayer);
  function detail() {
    if (!isOn) return 'Show your privacy zones on the map';
    if (error || notice) return error ?? notice ?? undefined;
    if (isLoading || !isKnown) return 'Loading privacy zones...';
    return zones.length === 0
      ? 'None set up — go to Settings'
      : `${countWithNoun(zones.length, 'zone')} active`;
  }
  return (
    <LayerSwitch
      Icon={Shield}
      label="Privacy Zones"
      accent="#a78bfa"
      text={detail()}
      isOn={isOn}
      onChange={(next) => switchLayer('showPrivacyZones', next)}
    >
      {isOn && error && (
        <Press aria-label="Retry loading privacy zones" onPress={loadPrivacyZones} style={styles.retry}>
          <Text style={styles.retryText}>Try again</Text>
        </Press>
      )}
    </LayerSwitch>
  );
}

const styles = StyleSheet.create({
  heading: { gap: 2, paddingTop: 2 },
  eyebrow: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  eyebrowText: { color: colours.leaf, fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  text: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  offline: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  offlineTexts: { flex: 1 },
  manage: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
  filters: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 8 },
  filterTitle: { width: '100%', color: colours.muted, fontSize: 11, fontWeight: '700', letterSpacing: 0.8 },
  filter: {
    // Two per row.
    flexBasis: '45%',
    flexGrow: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 12,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  filterText: { color: colours.soft, fontSize: 12, fontWeight: '700', letterSpacing: 0.6 },
  retry: { minHeight: 44, justifyContent: 'center' },
  retryText: { color: '#c4b5fd', fontSize: 14, fontWeight: '700' },
});
