import { dialog } from '@/platform/dialog';
import { systemSettings } from '@/platform/systemSettings';

/** The phone no longer asks by itself: the way leads through its settings. */
export async function showPermissionSettingsAlert(title: string, message: string) {
  const answer = await dialog.ask(title, message, [
    { answer: 'no', text: 'Not now', style: 'cancel' },
    { answer: 'open', text: 'Open Settings' },
  ]);
  if (answer !== 'open') return;
  await systemSettings.openApp().catch(() => {
    const text = 'Open your device Settings and choose Scarrowden to change this permission.';
    void dialog.tell('Settings unavailable', text);
  });
}
