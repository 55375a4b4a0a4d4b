import type { LucideIcon } from 'lucide-react-native';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import MapIcon from 'lucide-react-native/icons/map';
import { StyleSheet, View } from 'react-native';
import { ActivityTrackMap } from '@/components/maps/ActivityTrackMap';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { openActivityOnMap } from './openOnMap';
import type { PageProps } from './useActivityPage';
import { useCoverHeight } from './useCoverHeight';

const HEIGHT = 280;

export function MapHeader({ activity, parts, facts, onBack }: PageProps & { onBack: () => void }) {
  const { hasRouteLine, isJournal, accentColour, locatedPeaks } = facts;
  const top = useCoverHeight();
  const session = useSession();
  const hasMap = hasRouteLine || !isJournal;
  return (
    <View style={{ paddingTop: top }}>
      {hasMap && session === undefined && <View style={{ height: HEIGHT }} />}
      {hasMap && session !== undefined && (
        <ActivityTrackMap
          static
          noMargin
          mapPoints={activity.mapPoints}
          fallbackMapPoints={parts.gpx?.mapPoints}
          activityId={activity.id}
          color={accentColour}
          height={HEIGHT}
          distanceM={activity.distance}
          fells={locatedPeaks}
          token={session?.token}
          cameraFrame="activity-detail"
        />
      )}
      <View pointerEvents="box-none" style={[styles.pills, hasMap && [styles.over, { top }]]}>
        <Pill Icon={ChevronLeft} label="Back" spoken="Go back" onPress={onBack} />
        {hasRouteLine && (
          <Pill
            Icon={MapIcon}
            label="Map"
            spoken="Open this activity on the map"
            onPress={() => openActivityOnMap(activity, parts, session)}
          />
        )}
      </View>
    </View>
  );
}

interface PillProps {
  Icon: LucideIcon;
  label: string;
  spoken: string;
  onPress: () => void;
}

const Pill = ({ Icon, label, spoken, onPress }: PillProps) => (
  <Press aria-label={spoken} onPress={onPress} style={styles.pill}>
    <Icon size={18} color={colours.white} />
    <Text style={styles.label}>{label}</Text>
  </Press>
);

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 12, paddingTop: 8 },
  over: { position: 'absolute', left: 0, right: 0 },
  pill: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 12,
    paddingRight: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(17,17,17,0.82)',
  },
  label: { color: colours.white, fontSize: 15, fontWeight: '700' },
});
