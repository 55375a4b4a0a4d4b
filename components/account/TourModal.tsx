import Mountain from 'lucide-react-native/icons/mountain';
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { Tutorial, TutorialModal } from '@/components/ui/Tutorial';
import { canUseLiveRecording, resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { markAccountTourSeen } from '@/lib/session/tour';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { useIsFocused } from '@/platform/screenFocus';
import { type TourStep, tourSteps } from './tourSteps';

// The dialog fades out first. Then the screen behind it changes.
const LEAVE_AFTER_MS = 200;

async function mayRecordLive(): Promise<boolean> {
  const [token, storedRole] = await Promise.all([readSessionToken(), readStored('user_role')]);
  if (!token) return canUseLiveRecording(storedRole);
  // Updates the stored role for the next time.
  void resolveLiveRecordingRole(token, storedRole);
  return canUseLiveRecording(storedRole === 'admin' ? 'admin' : 'user');
}

interface Props {
  visible: boolean;
  /** The user's first tour, which ends on My Trails. */
  isFirstTime: boolean;
  /** Where any other tour ends. Without it, the user stays on the current screen. */
  returnPath?: string;
  onClose: () => void;
}

export function TourModal({ visible, isFirstTime, returnPath, onClose }: Props) {
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isInFront = useIsFocused();
  useEffect(() => () => clearTimeout(leaving.current), []);

  function close() {
    markAccountTourSeen().catch(() => {});
    onClose();
    clearTimeout(leaving.current);
    const next = isFirstTime ? '/(tabs)/mytrails' : returnPath;
    // A notification may have opened another page below the tour. The user stays there.
    if (next && isInFront) leaving.current = setTimeout(() => navigation.replace(next), LEAVE_AFTER_MS);
  }

  return (
    <TutorialModal label="Take the Tour" visible={visible} onClose={close}>
      <Tour onClose={close} />
    </TutorialModal>
  );
}

function Tour({ onClose }: { onClose: () => void }) {
  const { value: canRecordLive = false } = useLoad('live recording', mayRecordLive);
  return (
    <Tutorial
      title="Take the Tour"
      Icon={Mountain}
      pages={tourSteps(canRecordLive)}
      renderDetails={Items}
      closeLabels={['Close tour', 'Skip tour', 'Finish tour']}
      spokenBack="Previous tour step"
      fades
      onClose={onClose}
    />
  );
}

const Items = ({ items, tip }: TourStep) => (
  <View style={styles.items}>
    {items.map(({ icon: Icon, label, copy }) => (
      <View key={label} style={styles.item}>
        <View style={styles.icon}>
          <Icon size={20} color={colours.sage} />
        </View>
        <View style={styles.words}>
          <Text look="item">{label}</Text>
          <Text look="note">{copy}</Text>
        </View>
      </View>
    ))}
    {tip && (
      <View style={styles.tip}>
        <tip.icon size={18} color={colours.sage} />
        <Text look="note" style={styles.words}>
          {tip.copy}
        </Text>
      </View>
    )}
  </View>
);

const styles = StyleSheet.create({
  items: { marginTop: 10, gap: 16 },
  item: { flexDirection: 'row', gap: 14 },
  icon: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(157,180,146,0.1)',
  },
  words: { flex: 1 },
  tip: {
    marginTop: 6,
    flexDirection: 'row',
    gap: 12,
    padding: 14,
    borderRadius: 12,
    borderLeftWidth: 3,
    borderLeftColor: '#86a679',
    backgroundColor: 'rgba(134,166,121,0.08)',
  },
});
