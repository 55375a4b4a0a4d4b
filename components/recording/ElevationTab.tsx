import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { ElevationChart } from '@/components/ui/ElevationChart';
import { Figure } from '@/components/ui/Figure';
import { formatClimb, formatDescent, formatMetres } from '@/lib/recording/figureTexts';
import type { RecordingPhaseProps } from './viewTypes';

export function ElevationTab(props: RecordingPhaseProps) {
  const { elevationSamples, elevationGainM, elevationLossM, altitudeM } = props;
  return (
    <Card title="Live Elevation Profile">
      <ElevationChart samples={elevationSamples} />
      <View style={styles.figures}>
        <Figure label="Gain" value={formatClimb(elevationGainM)} colour="#a3e635" />
        <Figure label="Loss" value={formatDescent(elevationLossM)} colour="#fb7185" />
        <Figure label="Now" value={formatMetres(altitudeM)} colour="#fbbf24" />
        <Figure label="Net" value={formatClimb(elevationGainM - elevationLossM)} colour="#f1f5f9" />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ figures: { flexDirection: 'row', gap: 4 } });
