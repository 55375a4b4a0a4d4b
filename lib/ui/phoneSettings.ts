import { confirm } from '@/lib/confirm';
import { dialog } from '@/platform/dialog';
import { systemSettings } from '@/platform/systemSettings';

/** Opens the app's page in the phone's settings, or says which way leads there. */
export const openPhoneSettings = (way: string): Promise<void> =>
  systemSettings
    .openApp()
    .catch(() => dialog.tell('Could not open Settings', `Open your phone Settings and choose ${way}.`));

/** The phone no longer asks by itself: the way leads through its settings. */
export async function showPermissionSettingsAlert(title: string, message: string) {
  if (!(await confirm({ title, message, yes: 'Open Settings', no: 'Not now' }))) return;
  await systemSettings.openApp().catch(() => {
    const text = 'Open your device Settings and choose Scarrowden to change this permission.';
    void dialog.tell('Settings unavailable', text);
  });
}
