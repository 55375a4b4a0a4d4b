import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Notice } from '@/components/ui/Notice';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { deleteAccount, identityProofFor, verifyWithGoogle } from '@/lib/settings/deletion';
import { colours } from '@/lib/ui/theme';
import { useFormOperation } from '@/lib/ui/useFormOperation';
import { dialog } from '@/platform/dialog';
import { useSettingsForm } from './settingsForm';

const WORD = 'DELETE';
const SUPPORT = 'support@scarrowden.example';

interface Props {
  visible: boolean;
  onClose: () => void;
}

export function DeleteAccountSheet({ visible, onClose }: Props) {
  const operation = useFormOperation<'verification' | 'deletion'>();
  function close() {
    operation.setMessage('');
    onClose();
  }
  return (
    <BottomSheet
      visible={visible}
      staysOpenOnOutsideTap
      title="Delete Account"
      closeLabel="Close account deletion"
      isBusy={operation.running !== null}
      onClose={close}
    >
      <DeletionForm {...operation} onClose={close} />
    </BottomSheet>
  );
}

interface FormProps extends ReturnType<typeof useFormOperation<'verification' | 'deletion'>> {
  onClose: () => void;
}

/** Mounted only while the sheet is open, so that the form starts empty each time. */
function DeletionForm({ running, message, setMessage, run, onClose }: FormProps) {
  const { settings, openSection } = useSettingsForm();
  const [word, setWord] = useState('');
  const [password, setPassword] = useState('');
  const [isVerified, setVerified] = useState(false);
  const proof = identityProofFor(settings);
  const isProven = proof === 'password' ? password !== '' : isVerified;

  async function verifyDeletionIdentity() {
    const outcome = await verifyWithGoogle();
    if (typeof outcome === 'object') return outcome.error;
    if (outcome === 'same') setVerified(true);
    else {
      onClose();
      void dialog.tell(
        'Different account selected',
        'You signed in to a different Scarrowden account. Its settings will be loaded, and no account has been deleted.',
      );
    }
  }

  async function submitAccountDeletion() {
    const refusal = await deleteAccount(proof === 'password' ? password : undefined);
    if (refusal?.isUnproven) setVerified(false);
    return refusal?.error;
  }

  return (
    <>
      <Text look="reading">
        Your account will be hidden now and held for 30 days. During that time you can recover everything by
        signing in again or using the link in your recovery email.
      </Text>
      <Text look="reading">
        After 30 days, your account and Scarrowden data become eligible for permanent removal.
      </Text>
      <TextField
        label="Type DELETE to confirm"
        spoken="Type DELETE to confirm account deletion"
        placeholder={WORD}
        autoCapitalize="characters"
        autoCorrect={false}
        maxLength={WORD.length}
        accent={word === WORD ? colours.error : undefined}
        value={word}
        onChangeText={(text) => {
          setWord(text.toUpperCase());
          setMessage('');
        }}
      />
      {proof === 'password' && (
        <TextField
          label="Current password"
          spoken="Current password for account deletion"
          placeholder="Enter your current password"
          isSecret
          autoCapitalize="none"
          autoComplete="current-password"
          value={password}
          onChangeText={(text) => {
            setPassword(text);
            setMessage('');
          }}
        />
      )}
      {proof === 'google' &&
        (isVerified ? (
          <Notice
            kind="good"
            text="Google has verified that it is you. This confirmation expires after five minutes."
          />
        ) : (
          <>
            <Notice text="Verify with Google again so we know it is really you." />
            <Button
              kind="outline"
              label={running === 'verification' ? 'Opening Google…' : 'Verify with Google'}
              spoken="Verify with Google"
              isBusy={running === 'verification'}
              onPress={() =>
                run(
                  'verification',
                  verifyDeletionIdentity,
                  'We could not verify your identity. Please try again.',
                )
              }
            />
          </>
        ))}
      {proof === null && (
        <>
          <Notice
            kind="warning"
            text="This account has no sign-in method that can confirm deletion. Create a Scarrowden password first, then return here."
          />
          <Button
            kind="outline"
            label="Go to Password & Security"
            spoken="Go to Password and Security"
            onPress={() => {
              onClose();
              openSection('security');
            }}
          />
        </>
      )}
      {message !== '' && <Notice kind="error" text={message} />}
      <View style={styles.buttons}>
        <Button
          kind="outline"
          label="Cancel"
          spoken="Cancel account deletion"
          onPress={onClose}
          style={styles.button}
        />
        <Button
          colour="#dc2626"
          label={running ? 'Deleting…' : 'Delete My Account'}
          spoken="Delete my account"
          isBusy={running !== null}
          disabled={word !== WORD || !isProven}
          onPress={() => run('deletion', submitAccountDeletion, `Please try again or contact ${SUPPORT}`)}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1 },
});
