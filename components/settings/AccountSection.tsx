import Activity from 'lucide-react-native/icons/activity';
import Camera from 'lucide-react-native/icons/camera';
import LogOut from 'lucide-react-native/icons/log-out';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { MenuRow } from '@/components/ui/MenuRow';
import { Rows } from '@/components/ui/Rows';
import { TextField } from '@/components/ui/TextField';
import { signOutAfterAsking } from '@/lib/session/signOut';
import { pickAvatar } from '@/lib/settings/profilePhoto';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';

export function AccountSection() {
  const { settings, edit, save, announce } = useSettingsForm();
  const { name, email, image } = settings;
  const photo = useAction(
    async () => {
      const imageUrl = await pickAvatar();
      if (!imageUrl) return;
      edit({ image: imageUrl });
      announce('Updated!', 'Your profile photo has been updated.');
    },
    { failure: { title: 'Upload failed', message: 'Please check your connection and try again.' } },
  );
  const leave = useAction(signOutAfterAsking, {
    failure: { title: 'Could not sign out', message: 'Please try again.' },
  });

  function saveAccountDetails() {
    if (name.trim()) void save({ name: name.trim() });
    else void dialog.tell('Check your name', 'Enter a display name before saving.');
  }

  return (
    <SectionPage>
      <Card>
        <TextField
          label="Display name"
          placeholder="Your name"
          autoComplete="name"
          maxLength={50}
          value={name}
          onChangeText={(text) => edit({ name: text })}
        />
        <TextField label="Email" spoken="Email address" value={email} onChangeText={() => {}} disabled />
        <View style={styles.avatar}>
          <FieldLabel text="Avatar" />
          <View style={styles.photo}>
            <Avatar image={image} name={name || 'U'} size={68} />
            <Button
              kind="outline"
              size="small"
              Icon={Camera}
              label={photo.isBusy ? 'Uploading…' : 'Change photo'}
              spoken="Change profile photo"
              isBusy={photo.isBusy}
              onPress={photo.run}
              style={styles.change}
            />
          </View>
        </View>
      </Card>
      <SaveButton spoken="Save account changes" onPress={saveAccountDetails} />
      {settings.canViewRecordingDiagnostics && (
        <Rows>
          <MenuRow
            Icon={Activity}
            label="Recording Diagnostics"
            spoken="Open recording diagnostics"
            text="Private GPS reliability test reports"
            onPress={() => navigation.push('/account/recording-diagnostics')}
          />
        </Rows>
      )}
      <Button kind="danger" Icon={LogOut} label="Log Out" spoken="Log out" onPress={leave.run} />
    </SectionPage>
  );
}

const styles = StyleSheet.create({
  avatar: { gap: 7 },
  photo: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  change: { alignSelf: 'center' },
});
