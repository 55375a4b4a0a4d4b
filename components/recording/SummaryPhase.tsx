import Check from 'lucide-react-native/icons/check';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ElevationChart } from '@/components/ui/ElevationChart';
import { Footer } from '@/components/ui/Footer';
import { IconTile } from '@/components/ui/IconTile';
import { StatRow } from '@/components/ui/StatRow';
import { StatTile } from '@/components/ui/StatTile';
import { Text } from '@/components/ui/Text';
import {
  averagePace,
  formatClimb,
  formatDescent,
  formatPace,
  formatSteps,
} from '@/lib/recording/figureTexts';
import { formatDist, formatTime } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { PhasePage } from './PhasePage';
import { SaveActivityModal } from './SaveActivityModal';
import { SummarySplits } from './SummarySplits';
import { SummitsCard } from './SummitsCard';
import type { SummaryPhaseProps } from './viewTypes';

/** The finished walk: look at it, then save or discard it. */
export function SummaryPhase(props: SummaryPhaseProps) {
  const { selectedType, elapsedSec, distanceM, elevationSamples, splits, saving } = props;
  const { elevationGainM, elevationLossM } = props;
  return (
    <PhasePage
      header={
        <>
          <IconTile Icon={ACTIVITY_TYPE_ICONS[selectedType.key]} colour={selectedType.color} />
          <View style={styles.titles}>
            <Text style={[styles.type, { color: selectedType.color }]}>{selectedType.label}</Text>
            <Text role="heading" style={styles.title}>
              Activity Complete
            </Text>
            <Text style={styles.text}>Great work — review your stats and save.</Text>
          </View>
        </>
      }
    >
      <ScrollView contentContainerStyle={styles.content}>
        <StatRow>
          <StatTile label="Duration" value={formatTime(elapsedSec)} color={colours.sky} />
          <StatTile label="Distance" value={formatDist(distanceM)} color={selectedType.color} />
        </StatRow>
        <StatRow>
          <StatTile
            label="Avg Pace"
            value={formatPace(averagePace(elapsedSec, distanceM))}
            sub="/km"
            color={colours.warning}
          />
          <StatTile label="Ascent" value={formatClimb(elevationGainM)} color={colours.lime} />
          <StatTile label="Descent" value={formatDescent(elevationLossM)} color={colours.rose} />
        </StatRow>
        {selectedType.stepsPerKm > 0 && (
          <StatRow>
            <StatTile label="Steps" value={formatSteps(props.stepCount)} color={colours.pink} />
            <StatTile label="Track Points" value={String(props.pointCount)} color={colours.soft} />
          </StatRow>
        )}
        <SummitsCard fells={props.summitedFells} none="No fells were detected during this recording." />
        {splits.length > 0 && <SummarySplits splits={splits} />}
        {elevationSamples.length > 2 && (
          <Card title="Elevation Profile">
            <ElevationChart samples={elevationSamples} />
          </Card>
        )}
        <Button
          size="large"
          kind="quiet"
          colour={colours.error}
          label="Discard Activity"
          disabled={saving}
          onPress={() => props.confirmDiscard()}
        />
      </ScrollView>
      <Footer>
        <Button
          size="large"
          label="Review & Save"
          Icon={Check}
          onPress={() => props.setSaveModalVisible(true)}
        />
      </Footer>
      <SaveActivityModal {...props} />
    </PhasePage>
  );
}

const styles = StyleSheet.create({
  titles: { flex: 1 },
  type: { fontSize: 14, fontWeight: '800', letterSpacing: 1, textTransform: 'uppercase' },
  title: { color: colours.good, fontSize: 26, fontWeight: '800' },
  text: { color: colours.soft, fontSize: 15 },
  content: { gap: 10, paddingHorizontal: 12, paddingBottom: 12 },
});
