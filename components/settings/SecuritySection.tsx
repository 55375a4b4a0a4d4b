import KeyRound from 'lucide-react-native/icons/key-round';
import LogOut from 'lucide-react-native/icons/log-out';
import Mail from 'lucide-react-native/icons/mail';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { passwordProblem } from '@/lib/settings/forms';
import { changePassword, mailPasswordLink, signOutEverywhere } from '@/lib/settings/security';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';

export function SecuritySection() {
  const { settings, drafts, draft, announce } = useSettingsForm();
  const { currentPassword, newPassword, confirmation } = drafts;

  const change = useAction(
    async () => {
      const problem = passwordProblem(drafts);
      if (problem) return dialog.tell(problem.title, problem.message);
      await changePassword(currentPassword, newPassword);
    },
    {
      failure: {
        title: 'Could not change password',
        message: 'Check your current password and try again.',
      },
    },
  );
  const mail = useAction(
    async () => {
      announce('Email sent', await mailPasswordLink());
    },
    {
      question: {
        title: 'Email password link',
        message: `Send a secure password link to ${settings.email}?`,
        yes: 'Send Email',
      },
      failure: { title: 'Could not send email', message: 'Please try again.' },
    },
  );
  const leave = useAction(signOutEverywhere, {
    question: {
      title: 'Sign out all devices?',
      message: 'This signs Scarrowden out everywhere, including this phone.',
      yes: 'Sign Out All',
      isDestructive: true,
    },
    failure: { title: 'Could not sign out devices', message: 'Please try again.' },
  });
  const isBusy = change.isBusy || mail.isBusy || leave.isBusy;

  return (
    <SectionPage>
      {settings.hasPassword ? (
        <Card>
          <TextField
            label="Current password"
            isSecret
            autoCapitalize="none"
            autoComplete="current-password"
            value={currentPassword}
            onChangeText={(text) => draft({ currentPassword: text })}
          />
          <TextField
            label="New password"
            isSecret
            autoCapitalize="none"
            autoComplete="new-password"
            note="Use at least 12 characters and avoid personal details."
            value={newPassword}
            onChangeText={(text) => draft({ newPassword: text })}
          />
          <TextField
            label="Confirm new password"
            isSecret
            autoCapitalize="none"
            autoComplete="new-password"
            value={confirmation}
            onChangeText={(text) => draft({ confirmation: text })}
          />
          <Button
            Icon={KeyRound}
            label="Change Password"
            spoken="Change password"
            isBusy={change.isBusy}
            disabled={isBusy}
            onPress={change.run}
          />
          <Text look="reading">
            Forgot your current password? We can email you a secure link to choose a new one.
          </Text>
          <Button
            kind="outline"
            size="small"
            Icon={Mail}
            label="Email Password Link"
            spoken="Email me a password reset link"
            isBusy={mail.isBusy}
            disabled={isBusy}
            onPress={mail.run}
          />
        </Card>
      ) : (
        <Card>
          <Text look="reading">
            This account does not have a password yet. Scarrowden can email you a secure link to create one.
          </Text>
          <Button
            Icon={Mail}
            label="Email Password Link"
            spoken="Email me a password link"
            isBusy={mail.isBusy}
            disabled={isBusy}
            onPress={mail.run}
          />
        </Card>
      )}
      <Section
        title="Sign out everywhere"
        text="Scarrowden does not currently show a per-device list. If you think another device may still be signed in, this ends every session, including this phone."
      >
        <Button
          kind="danger"
          Icon={LogOut}
          label="Sign Out All Devices"
          spoken="Sign out all devices"
          isBusy={leave.isBusy}
          disabled={isBusy}
          onPress={leave.run}
        />
      </Section>
    </SectionPage>
  );
}
