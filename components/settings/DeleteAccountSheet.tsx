import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Notice } from '@/components/ui/Notice';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { apiErrorMessage } from '@/lib/api/client';
import { deleteAccount, proofOf, verifyWithGoogle } from '@/lib/settings/deletion';
import { colours } from '@/lib/ui/theme';
import { dialog } from '@/platform/dialog';
import { useVisit } from './visit';

const WORD = 'DELETE';
const SUPPORT = 'support@scarrowden.example';

interface Props {
  visible: boolean;
  onClose: () => void;
}

export function DeleteAccountSheet({ visible, onClose }: Props) {
  const [running, setRunning] = useState<'verification' | 'deletion' | null>(null);
  return (
    <BottomSheet
      visible={visible}
      staysOnTapAbove
      title="Delete Account"
      closeLabel="Close account deletion"
      isBusy={running !== null}
      onClose={onClose}
    >
      <DeletionForm running={running} setRunning={setRunning} onClose={onClose} />
    </BottomSheet>
  );
}

interface FormProps {
  running: 'verification' | 'deletion' | null;
  setRunning: (running: FormProps['running']) => void;
  onClose: () => void;
}

/** Lives as long as the sheet is open: the next opening asks for everything again. */
function DeletionForm({ running, setRunning, onClose }: FormProps) {
  const { settings, open } = useVisit();
  const [word, setWord] = useState('');
  const [password, setPassword] = useState('');
  const [isVerified, setVerified] = useState(false);
  const [error, setError] = useState('');
  const proof = proofOf(settings);
  const isProven = proof === 'password' ? password !== '' : isVerified;

  async function run(what: 'verification' | 'deletion', work: () => Promise<void>, fallback: string) {
    setRunning(what);
    setError('');
    await work().catch((failure) => setError(apiErrorMessage(failure, fallback)));
    setRunning(null);
  }

  const verify = () =>
    run(
      'verification',
      async () => {
        const outcome = await verifyWithGoogle();
        if (outcome === 'same') return setVerified(true);
        if (outcome !== 'other') return setError(outcome.error ?? '');
        onClose();
        void dialog.tell(
          'Different account selected',
          'You signed in to a different Scarrowden account. Its settings will be loaded, and no account has been deleted.',
        );
      },
      'We could not verify your identity. Please try again.',
    );

  const submit = () =>
    run(
      'deletion',
      async () => {
        const refusal = await deleteAccount(proof === 'password' ? password : undefined);
        if (refusal?.isUnproven) setVerified(false);
        if (refusal) setError(refusal.error);
      },
      `Please try again or contact ${SUPPORT}`,
    );

  return (
    <>
      <Text style={styles.text}>
        Your account will be hidden now and held for 30 days. During that time you can recover everything by
        signing in again or using the link in your recovery email.
      </Text>
      <Text style={styles.text}>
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
          setError('');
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
            setError('');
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
              disabled={running !== null}
              onPress={verify}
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
              open('security');
            }}
          />
        </>
      )}
      {error !== '' && <Notice kind="error" text={error} />}
      <View style={styles.buttons}>
        <Button
          kind="outline"
          label="Cancel"
          spoken="Cancel account deletion"
          disabled={running !== null}
          onPress={onClose}
          style={styles.button}
        />
        <Button
          colour="#dc2626"
          label={running ? 'Deleting…' : 'Delete My Account'}
          spoken="Delete my account"
          isBusy={running !== null}
          disabled={word !== WORD || !isProven}
          onPress={submit}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  text: { color: colours.soft, fontSize: 15, lineHeight: 22 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1 },
});
