import { ScrollView, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { lazyScreen } from '@/components/navigation/lazyScreen';
import { Segments } from '@/components/ui/Segments';
import { Text } from '@/components/ui/Text';
import { formatTime } from '@/lib/ui/format';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { ControlBar } from './ControlBar';
import { DebugPanel } from './DebugPanel';
import { ElevationTab } from './ElevationTab';
import { NextDirectionCard } from './NextDirectionCard';
import { FallbackBanner, RecordingHeader } from './RecordingHeader';
import { SplitsTab } from './SplitsTab';
import { StatsTab } from './StatsTab';
import type { RecordingPhaseProps } from './viewTypes';

// Many walks never open the map, and it is the heaviest part of the app.
const LiveMapView = lazyScreen(async () => (await import('./LiveMapView')).LiveMapView);

/** Screen heights below which the clock gets smaller, to leave more room for the tabs. */
const TALL_SCREEN = 800;
const SHORT_SCREEN = 700;

const TABS = [
  { key: 'stats', label: 'Stats' },
  { key: 'elevation', label: 'Elevation' },
  { key: 'splits', label: 'Splits' },
  { key: 'map', label: 'Map' },
] as const;

const TAB_VIEWS = { stats: StatsTab, elevation: ElevationTab, splits: SplitsTab };

export function RecordingPhase(props: RecordingPhaseProps) {
  const { selectedType, activeTab, debugExpanded, debugCopyMessage } = props;
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const isShort = height < SHORT_SCREEN;
  const showsMap = activeTab === 'map';
  const TabView = activeTab === 'map' ? null : TAB_VIEWS[activeTab];
  const clock = (
    <Text
      role="timer"
      numberOfLines={1}
      adjustsFontSizeToFit
      maxFontSizeMultiplier={1.25}
      style={[styles.time, height < TALL_SCREEN && styles.lowTime, isShort && styles.shortTime]}
    >
      {formatTime(props.elapsedSec)}
    </Text>
  );
  return (
    <View style={[styles.screen, { paddingTop: insets.top + 6, paddingBottom: insets.bottom + 10 }]}>
      <StatusBar barStyle="light-content" />
      {props.bgFallback && <FallbackBanner />}
      <RecordingHeader {...props}>{isShort && clock}</RecordingHeader>
      {!isShort && (
        <View style={styles.clock}>
          {clock}
          <View style={[styles.bar, { backgroundColor: selectedType.color }]} />
        </View>
      )}
      <View style={styles.tabs}>
        <Segments
          options={TABS}
          chosen={activeTab}
          colour={selectedType.color}
          onChoose={props.setActiveTab}
        />
      </View>
      <NextDirectionCard {...props} />

      <View style={styles.tab}>
        {(props.mapMounted || showsMap) && (
          <View style={[styles.fill, { pointerEvents: showsMap ? 'auto' : 'none' }]}>
            <LiveMapView {...props} color={selectedType.color} visible={showsMap} />
          </View>
        )}
        {TabView && (
          <ScrollView style={[styles.fill, styles.cover]} contentContainerStyle={styles.content}>
            <TabView {...props} />
          </ScrollView>
        )}
      </View>

      <ControlBar {...props} />
      {debugCopyMessage !== '' && (
        <Text aria-live="polite" style={styles.copied}>
          {debugCopyMessage}
        </Text>
      )}
      {debugExpanded && <DebugPanel log={props.debugLogText} onCopy={props.copyDebugLog} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, gap: 8, backgroundColor: CHARCOAL },
  clock: { alignItems: 'center', paddingHorizontal: 12 },
  time: {
    color: colours.white,
    fontSize: 76,
    fontWeight: '800',
    lineHeight: 84,
    letterSpacing: 1,
    fontVariant: ['tabular-nums'],
  },
  lowTime: { fontSize: 52, lineHeight: 58 },
  shortTime: { fontSize: 32, lineHeight: 36 },
  bar: { width: 56, height: 5, marginTop: 2, marginBottom: 4, borderRadius: 3 },
  tabs: { marginHorizontal: 12 },
  tab: { flex: 1, overflow: 'hidden' },
  fill: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  cover: { backgroundColor: CHARCOAL },
  content: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
  copied: { color: colours.leaf, fontSize: 14, fontWeight: '600', textAlign: 'center' },
});
