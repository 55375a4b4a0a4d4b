import { useRouter } from 'expo-router';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import Play from 'lucide-react-native/icons/play';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { Button } from '@/components/ui/Button';
import { Footer } from '@/components/ui/Footer';
import { IconButton } from '@/components/ui/IconButton';
import { IconTile } from '@/components/ui/IconTile';
import { Text } from '@/components/ui/Text';
import { RECORDING_ACTIVITY_TYPES } from '@/lib/recording/activityTable';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { ActivityTypeRow } from './ActivityTypeRow';
import { BackgroundLocationModal } from './BackgroundLocationModal';
import { BatteryWarningModal } from './BatteryWarningModal';
import { PermissionPanel } from './PermissionPanel';
import { PhasePage } from './PhasePage';
import type { PickPhaseProps } from './viewTypes';

/** Choose an activity and start. */
export function PickPhase(props: PickPhaseProps) {
  const { selectedType, activityTypeKey, setActivityTypeKey } = props;
  const router = useRouter();
  const TypeIcon = ACTIVITY_TYPE_ICONS[selectedType.key];
  return (
    <PhasePage
      header={
        <>
          <IconButton
            Icon={ChevronLeft}
            label="Back"
            size={28}
            colour={colours.text}
            onPress={() => router.replace('/(tabs)')}
            style={styles.back}
          />
          <View style={styles.titles}>
            <Text style={styles.eyebrow}>Let's go</Text>
            <Text
              role="heading"
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.8}
              maxFontSizeMultiplier={1.3}
              style={styles.title}
            >
              Record Activity
            </Text>
          </View>
          <IconTile Icon={TypeIcon} colour={selectedType.color} />
        </>
      }
    >
      <ScrollView contentContainerStyle={styles.content}>
        <PermissionPanel {...props} />
        <Text style={styles.eyebrow}>Choose type</Text>
        <View role="radiogroup" aria-label="Activity type" style={styles.types}>
          {RECORDING_ACTIVITY_TYPES.map((type) => (
            <ActivityTypeRow
              key={type.key}
              type={type}
              checked={type.key === activityTypeKey}
              onPress={() => setActivityTypeKey(type.key)}
            />
          ))}
        </View>
      </ScrollView>

      <Footer>
        <View style={styles.chosen}>
          <TypeIcon size={20} color={selectedType.color} />
          <Text style={[styles.chosenLabel, { color: selectedType.color }]}>{selectedType.label}</Text>
        </View>
        <Button
          size="large"
          label="Start Recording"
          spoken={`Start recording ${selectedType.label}`}
          Icon={Play}
          onPress={props.startRecording}
        />
      </Footer>

      <BackgroundLocationModal
        visible={props.backgroundModalVisible}
        enabling={props.enabling}
        onEnable={props.handleEnableBackgroundLocation}
        onKeepOpen={() => props.resolveBackgroundLocationChoice(true)}
        onCancel={() => props.resolveBackgroundLocationChoice(false)}
      />
      <BatteryWarningModal
        warning={props.batteryWarning}
        onProceed={props.handleBatteryProceed}
        onCancel={props.handleBatteryCancel}
      />
    </PhasePage>
  );
}

const styles = StyleSheet.create({
  back: { width: 52, height: 52, borderRadius: 16, backgroundColor: CHARCOAL_ELEVATED },
  titles: { flex: 1 },
  eyebrow: {
    color: colours.leaf,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.6,
    textTransform: 'uppercase',
  },
  title: { color: colours.text, fontSize: 26, fontWeight: '800', letterSpacing: -0.4 },
  content: { gap: 14, paddingHorizontal: 16, paddingTop: 6, paddingBottom: 20 },
  types: { gap: 8 },
  chosen: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  chosenLabel: { fontSize: 16, fontWeight: '700' },
});
