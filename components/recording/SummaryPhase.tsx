import Check from 'lucide-react-native/icons/check';
import { ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { defaultActivityName } from '@/lib/recording/activityTable';
import {
  averagePace,
  formatClimb,
  formatDescent,
  formatPace,
  formatSteps,
} from '@/lib/recording/figureTexts';
import { formatDist, formatTime } from '@/lib/ui/format';
import { CHARCOAL } from '@/lib/ui/theme';
import { BigButton } from './BigButton';
import { Card } from './Card';
import { ElevationChart } from './ElevationChart';
import { Footer } from './Footer';
import { IconTile } from './IconTile';
import { SaveActivityModal } from './SaveActivityModal';
import { StatRow } from './StatRow';
import { StatTile } from './StatTile';
import { SummarySplits } from './SummarySplits';
import { SummitsCard } from './SummitsCard';
import { Text } from './Text';
import type { SummaryPhaseProps } from './viewTypes';

/** The finished walk: look at it, then save or discard it. */
export function SummaryPhase(props: SummaryPhaseProps) {
  const { selectedType, elapsedSec, distanceM, elevationSamples, splits, points, saving } = props;
  const { elevationGainM, elevationLossM, setSaveModalVisible } = props;
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <StatusBar barStyle="light-content" />
      <View style={styles.header}>
        <IconTile Icon={ACTIVITY_TYPE_ICONS[selectedType.key]} colour={selectedType.color} />
        <View style={styles.titles}>
          <Text style={[styles.type, { color: selectedType.color }]}>{selectedType.label}</Text>
          <Text accessibilityRole="header" style={styles.title}>
            Activity Complete
          </Text>
          <Text style={styles.text}>Great work — review your stats and save.</Text>
        </View>
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        <StatRow>
          <StatTile label="Duration" value={formatTime(elapsedSec)} color="#38bdf8" />
          <StatTile label="Distance" value={formatDist(distanceM)} color={selectedType.color} />
        </StatRow>
        <StatRow>
          <StatTile
            label="Avg Pace"
            value={formatPace(averagePace(elapsedSec, distanceM))}
            sub="/km"
            color="#fbbf24"
          />
          <StatTile label="Ascent" value={formatClimb(elevationGainM)} color="#a3e635" />
          <StatTile label="Descent" value={formatDescent(elevationLossM)} color="#fb7185" />
        </StatRow>
        {selectedType.stepsPerKm > 0 && (
          <StatRow>
            <StatTile label="Steps" value={formatSteps(props.stepCount)} color="#f472b6" />
            <StatTile label="Track Points" value={String(props.pointCount)} color="#cbd5e1" />
          </StatRow>
        )}
        <SummitsCard fells={props.summitedFells} none="No fells were detected during this recording." />
        {splits.length > 0 && <SummarySplits splits={splits} />}
        {elevationSamples.length > 2 && (
          <Card title="Elevation Profile">
            <ElevationChart samples={elevationSamples} />
          </Card>
        )}
        <BigButton
          label="Discard Activity"
          textColour="#f87171"
          disabled={saving}
          onPress={() => props.confirmDiscard()}
        />
      </ScrollView>
      <Footer>
        <BigButton
          label="Review & Save"
          icon={<Check size={24} strokeWidth={3} color="#ffffff" />}
          fill="#5d7a52"
          onPress={() => setSaveModalVisible(true)}
        />
      </Footer>
      <SaveActivityModal
        visible={props.saveModalVisible}
        onClose={() => setSaveModalVisible(false)}
        onConfirm={props.saveActivity}
        saving={saving}
        draftName={props.suggestedName || defaultActivityName(selectedType)}
        selectedType={selectedType}
        activityTypeKey={props.activityTypeKey}
        onActivityTypeChange={props.setActivityTypeKey}
        elapsed={elapsedSec}
        distanceM={distanceM}
        elevGain={elevationGainM}
        elevLoss={elevationLossM}
        points={points}
        onDiscard={props.confirmDiscard}
        activityStartMs={points[0]?.time ?? Date.now() - elapsedSec * 1000}
        defaultPrivate={props.defaultPrivate}
        token={props.token}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: CHARCOAL },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 14,
  },
  titles: { flex: 1 },
  type: { fontSize: 14, fontWeight: '800', letterSpacing: 1, textTransform: 'uppercase' },
  title: { color: '#4ade80', fontSize: 26, fontWeight: '800' },
  text: { color: '#cbd5e1', fontSize: 15 },
  content: { gap: 10, paddingHorizontal: 12, paddingBottom: 12 },
});
