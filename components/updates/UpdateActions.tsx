import Clock from 'lucide-react-native/icons/clock';
import CloudDownload from 'lucide-react-native/icons/cloud-download';
import Download from 'lucide-react-native/icons/download';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Settings from 'lucide-react-native/icons/settings';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import type { UpdateFlow, UpdateFlowState } from '@/lib/updates/updateFlow';
import { progressTexts } from '@/lib/updates/updateTexts';

interface Props {
  flow: UpdateFlow;
  /** The update can't be installed from inside the app. */
  isBrowserOnly: boolean;
  canDeferUpdate: boolean;
}

function primaryAction(flow: UpdateFlow, { phase, packageUri }: UpdateFlowState, isBrowserOnly: boolean) {
  if (isBrowserOnly) {
    return { label: 'Open update URL in browser', Icon: ExternalLink, run: flow.openInBrowser };
  }
  if (phase === 'permission') {
    return { label: 'Allow Scarrowden to install', Icon: Settings, run: flow.allowInstalls };
  }
  if (packageUri !== null) {
    const label = phase === 'error' ? 'Retry install' : 'Install update';
    return { label, Icon: CloudDownload, run: flow.install };
  }
  return { label: 'Download and install update', Icon: Download, run: flow.download };
}

/** The button for the next step of the update, or the progress of the running step. */
export function UpdateActions({ flow, isBrowserOnly, canDeferUpdate }: Props) {
  const state = useStore(flow.store);
  if (state.phase === 'downloading') return <DownloadProgress {...progressTexts(state)} />;
  if (state.phase === 'checking') {
    return (
      <Text aria-live="polite" style={styles.text}>
        Checking for update status…
      </Text>
    );
  }
  const { label, Icon, run } = primaryAction(flow, state, isBrowserOnly);
  return (
    <>
      <Button label={label} Icon={Icon} isBusy={state.isBusy} onPress={run} />
      {canDeferUpdate && (
        <Button kind="quiet" label="Update later" Icon={Clock} disabled={state.isBusy} onPress={flow.defer} />
      )}
    </>
  );
}

function DownloadProgress({ percent, size }: { percent: number; size: string }) {
  return (
    <View
      accessible
      role="progressbar"
      aria-label="Downloading Scarrowden update"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      aria-valuetext={`${percent} percent, ${size}`}
      aria-live="polite"
      style={styles.progress}
    >
      <Text style={styles.text}>Downloading update · {percent}%</Text>
      <ProgressBar share={Math.max(2, percent) / 100} colour={colours.action} />
      <Text style={styles.text}>{size}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 15, color: colours.soft, textAlign: 'center' },
  progress: { alignSelf: 'stretch', gap: 10, paddingVertical: 6 },
});
