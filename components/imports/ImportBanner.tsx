import Check from 'lucide-react-native/icons/check';
import X from 'lucide-react-native/icons/x';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { describeImport } from '@/lib/imports/importJobs';
import { createImportPoller } from '@/lib/imports/importPoller';
import { CHARCOAL, CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { AnimatedProgressFill } from './AnimatedProgressFill';

const LOOKS = {
  done: { fill: '#22c55e', text: '#22c55e', icon: <Check size={16} color="#22c55e" /> },
  failed: { fill: '#ef4444', text: '#ef4444', icon: <X size={16} color="#ef4444" /> },
  underWay: { fill: '#FC4C02', text: colours.muted, icon: null },
};

/** Shows the first import that hasn't been dismissed, or nothing when there is none. */
export function ImportBanner() {
  const { top } = useSafeAreaInsets();
  const [poller] = useState(createImportPoller);
  useEffect(() => poller.follow(), [poller]);
  const { jobs, isInterrupted, dismissing } = useStore(poller.state);
  const job = jobs.find(({ status }) => status !== 'dismissed');
  if (!job) return null;

  const { phase, source, message, progress, reviewLabel } = describeImport(job, isInterrupted);
  const look = LOOKS[phase];
  const isLeaving = dismissing.includes(job.id);
  return (
    <View aria-live="polite" style={[styles.banner, { paddingTop: top }]}>
      <View
        accessible
        role="progressbar"
        aria-label={`${source} import progress`}
        aria-valuemin={0}
        aria-valuemax={progress.max}
        aria-valuenow={progress.now}
        aria-valuetext={progress.text}
        style={styles.track}
      >
        <AnimatedProgressFill key={job.id} share={progress.now / progress.max} colour={look.fill} ms={400} />
      </View>
      <View style={styles.row}>
        {look.icon ?? <View style={[styles.dot, { backgroundColor: look.fill }]} />}
        <Text style={[styles.message, { color: look.text }]}>{message}</Text>
        {phase === 'underWay' && isInterrupted && (
          <BannerButton text="Retry" label="Retry import now" onPress={poller.runAndSchedule} />
        )}
        {reviewLabel && (
          <BannerButton
            text="Review"
            label={reviewLabel}
            disabled={isLeaving}
            onPress={() => navigation.push(`/(tabs)/account/imports?jobId=${encodeURIComponent(job.id)}`)}
          />
        )}
        <IconButton
          Icon={X}
          label={`Dismiss ${source} import status`}
          size={18}
          disabled={isLeaving}
          onPress={() => poller.dismiss(job)}
        />
      </View>
    </View>
  );
}

interface ButtonProps {
  text: string;
  label: string;
  disabled?: boolean;
  onPress: () => void;
}

const BannerButton = ({ text, label, disabled, onPress }: ButtonProps) => (
  <Press aria-label={label} disabled={disabled} onPress={onPress} style={styles.button}>
    <Text style={styles.buttonText}>{text}</Text>
  </Press>
);

const styles = StyleSheet.create({
  banner: { backgroundColor: CHARCOAL, borderBottomWidth: 1, borderBottomColor: CHARCOAL_BORDER },
  track: { height: 2, overflow: 'hidden' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingLeft: 16, paddingRight: 4 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  message: { flex: 1, paddingVertical: 6, fontSize: 13, fontWeight: '500' },
  button: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  buttonText: { fontSize: 13, fontWeight: '700', color: colours.text },
});
