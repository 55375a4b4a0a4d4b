import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { ElevationChart } from '@/components/ui/ElevationChart';
import { LabelledValue } from '@/components/ui/LabelledValue';
import { formatClimb, formatDescent, formatMetres } from '@/lib/recording/figureTexts';
import { colours } from '@/lib/ui/theme';
import type { RecordingPhaseProps } from './viewTypes';

export function ElevationTab(props: RecordingPhaseProps) {
  const { elevationSamples, elevationGainM, elevationLossM, altitudeM } = props;
  return (
    <Card title="Live Elevation Profile">
      <ElevationChart samples={elevationSamples} />
      <View style={styles.figures}>
        <LabelledValue label="Gain" value={formatClimb(elevationGainM)} colour={colours.lime} />
        <LabelledValue label="Loss" value={formatDescent(elevationLossM)} colour={colours.rose} />
        <LabelledValue label="Now" value={formatMetres(altitudeM)} colour={colours.warning} />
        <LabelledValue
          label="Net"
          value={formatClimb(elevationGainM - elevationLossM)}
          colour={colours.text}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ figures: { flexDirection: 'row', gap: 4 } });
