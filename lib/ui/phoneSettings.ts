import { confirm } from '@/lib/confirm';
import { dialog } from '@/platform/dialog';
import { systemSettings } from '@/platform/systemSettings';

/** Opens the app's page in the phone's settings. If that fails, tells the user which menus lead there. */
export const openPhoneSettings = (way: string): Promise<void> =>
  systemSettings
    .openApp()
    .catch(() => dialog.tell('Could not open Settings', `Open your phone Settings and choose ${way}.`));

/** For a permission that the user has refused for good: it can only be granted in the phone's settings. */
export async function showPermissionSettingsAlert(title: string, message: string) {
  if (!(await confirm({ title, message, yes: 'Open Settings', no: 'Not now' }))) return;
  await systemSettings.openApp().catch(() => {
    const text = 'Open your device Settings and choose Scarrowden to change this permission.';
    void dialog.tell('Settings unavailable', text);
  });
}
