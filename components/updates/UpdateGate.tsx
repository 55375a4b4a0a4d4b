import { type ComponentType, useEffect, useState } from 'react';
import { useRecordingSession } from '@/components/recording/useRecordingSession';
import { installsPackages } from '@/lib/updates/updateAddress';
import { useVersionCheck } from '@/lib/updates/useVersionCheck';
import type { UpdateModalProps } from './UpdateRequiredModal';

const loadModal = async () => (await import('./UpdateRequiredModal')).UpdateRequiredModal;
const cleanUp = async () => (await import('@/lib/updates/updatePackage')).cleanUpDownloadedApk();

/** Stands over the whole app while the installed version is too old. */
export function UpdateGate() {
  const { updateRequired, ...update } = useVersionCheck();
  const isRecording = useRecordingSession() === 'recording';
  const [Modal, setModal] = useState<ComponentType<UpdateModalProps> | null>(null);

  useEffect(() => {
    // Hardly anyone ever sees the modal. When its code can't be had, the app stays open.
    if (updateRequired) {
      loadModal().then(
        (UpdateRequiredModal) => setModal(() => UpdateRequiredModal),
        () => {},
      );
    } else if (installsPackages) {
      cleanUp().catch(() => {});
    }
  }, [updateRequired]);

  // Another address, or another way to install, begins the update anew.
  const key = JSON.stringify([update.updateUrl, update.supportsInAppInstall, update.inAppInstallHint]);
  // On a hill the map, the way and the Stop button matter more: the update waits for the end of the walk.
  return updateRequired && !isRecording && Modal ? <Modal key={key} {...update} /> : null;
}
