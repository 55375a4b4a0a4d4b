import CircleArrowUp from 'lucide-react-native/icons/circle-arrow-up';
import { useEffect, useState } from 'react';
import { Modal, ScrollView, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import { createUpdateFlow } from '@/lib/updates/updateFlow';
import { deferralNote } from '@/lib/updates/updateTexts';
import type { useVersionCheck } from '@/lib/updates/useVersionCheck';
import { build } from '@/platform/build';
import { UpdateActions } from './UpdateActions';

export type UpdateModalProps = Omit<ReturnType<typeof useVersionCheck>, 'updateRequired'>;

/** The user can't close it. It disappears once the update is installed or deferred. */
export function UpdateRequiredModal(props: UpdateModalProps) {
  const { updateUrl, supportsInAppInstall, inAppInstallHint, canDeferUpdate, deferCount } = props;
  const { width } = useWindowDimensions();
  const [flow] = useState(() =>
    createUpdateFlow({
      updateUrl,
      supportsInAppInstall,
      inAppInstallHint,
      onRecheck: props.refresh,
      onDeferUpdate: props.deferUpdate,
    }),
  );
  useEffect(() => {
    void flow.resume();
    return flow.close;
  }, [flow]);
  const { phase, message, packageUri, isBusy, isLaunching } = useStore(flow.store);

  return (
    <Modal
      aria-label="Update Required"
      transparent
      statusBarTranslucent
      visible
      animationType="fade"
      onRequestClose={() => {}}
    >
      {/* The map has its own status bar style, so this modal needs one too. */}
      <StatusBar barStyle="light-content" />
      <ScrollView style={styles.backdrop} contentContainerStyle={styles.page}>
        {/* Takes the browser's first focus, which would otherwise draw a frame around a button. */}
        <View tabIndex={-1} style={[styles.card, { width: Math.min(Math.max(width - 48, 272), 400) }]}>
          <View style={styles.badge}>
            <CircleArrowUp size={34} color="#a3c293" strokeWidth={1.8} />
          </View>
          <Text role="heading" style={styles.title}>
            Update Required
          </Text>
          <Text style={styles.text}>
            A new version of Scarrowden is available that includes important improvements which can't be
            delivered silently.
          </Text>
          <Text style={styles.text}>
            This only takes about 30 seconds — tap below and install the update to continue.
          </Text>
          <Text style={styles.small}>Installed version: {build.version}</Text>
          <Text style={styles.small}>{deferralNote(canDeferUpdate, deferCount)}</Text>
          {message !== null && (
            <Text selectable aria-live="polite" style={styles.message}>
              {message}
            </Text>
          )}
          <UpdateActions flow={flow} isBrowserOnly={!supportsInAppInstall} canDeferUpdate={canDeferUpdate} />
          {(phase === 'installer' || phase === 'permission' || message !== null) && (
            <Button
              kind="quiet"
              label="Still on this screen after install? Re-check now"
              spoken="Re-check whether the update is installed"
              disabled={isBusy}
              onPress={flow.recheck}
            />
          )}
          {message !== null && supportsInAppInstall && (
            <Button
              kind="quiet"
              label="Open update URL in browser"
              spoken="Open update in browser"
              disabled={isBusy}
              onPress={flow.openInBrowser}
            />
          )}
          {phase === 'installer' && packageUri !== null && (
            <Text style={styles.small}>
              Android is ready to install the update. Confirm “Install” on the system screen to finish.
            </Text>
          )}
          {isLaunching && <Text style={styles.small}>Opening the Android installer…</Text>}
          <Text style={styles.small}>
            Your data and activities are safe. If installation does not open, try again or use the browser
            fallback option.
          </Text>
        </View>
      </ScrollView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: 'rgba(6,8,7,0.94)' },
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 48 },
  card: {
    alignItems: 'center',
    gap: 12,
    padding: 22,
    outlineStyle: 'solid',
    outlineWidth: 0,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: '#151817',
  },
  badge: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(93,122,82,0.25)',
  },
  title: { fontSize: 23, fontWeight: '800', color: colours.text, textAlign: 'center' },
  text: { fontSize: 15, lineHeight: 22, color: colours.soft, textAlign: 'center' },
  small: { fontSize: 13, lineHeight: 19, color: colours.muted, textAlign: 'center' },
  message: {
    alignSelf: 'stretch',
    padding: 12,
    borderRadius: 12,
    fontSize: 14,
    lineHeight: 20,
    color: colours.text,
    backgroundColor: 'rgba(255,255,255,0.06)',
    textAlign: 'center',
  },
});
