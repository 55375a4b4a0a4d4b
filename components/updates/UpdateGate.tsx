import { type ComponentType, useEffect, useState } from 'react';
import { useRecordingSession } from '@/components/recording/useRecordingSession';
import { installsPackages } from '@/lib/updates/updateAddress';
import { useVersionCheck } from '@/lib/updates/useVersionCheck';
import type { UpdateModalProps } from './UpdateRequiredModal';

const loadModal = async () => (await import('./UpdateRequiredModal')).UpdateRequiredModal;
const cleanUp = async () => (await import('@/lib/updates/updatePackage')).cleanUpDownloadedApk();

/** Covers the whole app while the installed version is too old. */
export function UpdateGate() {
  const { updateRequired, ...update } = useVersionCheck();
  const isRecording = useRecordingSession() === 'recording';
  const [Modal, setModal] = useState<ComponentType<UpdateModalProps> | null>(null);

  useEffect(() => {
    // The modal is rarely needed, so its code is loaded only now. If that fails, the app stays usable.
    if (updateRequired) {
      loadModal().then(
        (UpdateRequiredModal) => setModal(() => UpdateRequiredModal),
        () => {},
      );
    } else if (installsPackages) {
      cleanUp().catch(() => {});
    }
  }, [updateRequired]);

  // A new address or a new way to install starts the update from the beginning.
  const key = JSON.stringify([update.updateUrl, update.supportsInAppInstall, update.inAppInstallHint]);
  // On a walk, the map and the Stop button matter more. The update waits until the recording ends.
  return updateRequired && !isRecording && Modal ? <Modal key={key} {...update} /> : null;
}
