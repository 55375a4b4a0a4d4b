import BellRing from 'lucide-react-native/icons/bell-ring';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { confirm } from '@/lib/confirm';
import { createPushStatus, type PushStatus } from '@/lib/notifications/pushStatus';
import { openPhoneSettings } from '@/lib/ui/phoneSettings';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { appState } from '@/platform/appState';
import { dialog } from '@/platform/dialog';

function textsOf({ pushPermissionStatus, pushRegistrationStatus }: PushStatus) {
  if (pushPermissionStatus === 'granted' && pushRegistrationStatus === 'registered') {
    return {
      title: 'Push notifications enabled',
      text: "You'll receive alerts even when the app is closed.",
    };
  }
  if (pushPermissionStatus === 'granted' && pushRegistrationStatus === 'unavailable') {
    return {
      title: 'Push notifications need attention',
      text: 'Android permission is on, but this device is not registered for push delivery.',
    };
  }
  return { title: 'Push notifications', text: 'Get alerts for followers, comments and messages.' };
}

async function offerSettings() {
  const isGoing = await confirm({
    title: 'Notifications blocked',
    message: 'To enable them, go to Settings → Notifications → Scarrowden and turn them on.',
    yes: 'Open Settings',
  });
  if (isGoing) await openPhoneSettings('Notifications → Scarrowden');
}

/** Shows whether this phone gets push notifications, with a button to turn them on. */
export function PushBanner() {
  const [push] = useState(createPushStatus);
  const status = useStore(push.store);
  useEffect(() => {
    void push.refreshPushStatus();
    // The user may have changed the permission in the phone's settings.
    return appState.subscribe((state) => {
      if (state === 'active') void push.refreshPushStatus();
    });
  }, [push]);

  const requestNotifPermission = useAction(
    async () => {
      // The phone asks only once. After a refusal, the user has to go to the phone's settings.
      if (status.pushPermissionStatus === 'denied') return offerSettings();
      const outcome = await push.request();
      if (outcome === 'unregistered') {
        void dialog.tell(
          'Push notifications need attention',
          'Android allows notifications, but this device could not register for push delivery. Check your connection and try again.',
        );
      }
      if (outcome === 'refused') {
        void dialog.tell(
          'Notifications off',
          'You can enable them later in Settings → Notifications → Scarrowden.',
        );
      }
    },
    { failure: { title: 'Could not update notifications', message: 'Please try again.' } },
  );

  const { pushPermissionStatus, pushRegistrationStatus, checkingPush } = status;
  const { title, text } = textsOf(status);
  const isGranted = pushPermissionStatus === 'granted';
  return (
    <Card>
      <View style={styles.row}>
        <BellRing
          size={22}
          color={isGranted && pushRegistrationStatus === 'registered' ? colours.good : colours.muted}
        />
        <View style={styles.texts}>
          <Text look="name">{title}</Text>
          <Text look="note">{text}</Text>
        </View>
        {checkingPush || (isGranted && pushRegistrationStatus === 'checking') ? (
          <Spinner label="Checking push notification status" />
        ) : isGranted && pushRegistrationStatus === 'registered' ? (
          <Text style={styles.on}>● On</Text>
        ) : (
          <Button
            size="small"
            label={isGranted ? 'Retry' : 'Enable'}
            spoken={isGranted ? 'Retry push notification registration' : 'Enable push notifications'}
            disabled={requestNotifPermission.isBusy}
            onPress={requestNotifPermission.run}
            style={styles.button}
          />
        )}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  button: { alignSelf: 'center' },
  on: { color: colours.good, fontSize: 15, fontWeight: '700' },
});
