import Flag from 'lucide-react-native/icons/flag';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Choices } from '@/components/ui/Choices';
import { FormLock } from '@/components/ui/formLock';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { createIdempotencyKeys, type IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

const MAX_LENGTH = 1000;

interface ReportDraft {
  /** "" until the user has chosen one. */
  reason: string;
  details: string;
}

const EMPTY: ReportDraft = { reason: '', details: '' };

interface Report {
  send: (draft: ReportDraft, keys: IdempotencyKeys) => Promise<unknown>;
  onSent: () => void;
  question: { title: string; message: string };
  thanks: string;
  /** The title of the alert if the report can't be sent. */
  failure: string;
}

/** The state of a `ReportForm`: what the user has entered, and the action that sends it. */
export function useReport({ send, onSent, question, thanks, failure }: Report) {
  const [draft, onChange] = useState(EMPTY);
  const [keys] = useState(createIdempotencyKeys);
  const sending = useAction(
    async () => {
      await send(draft, keys);
      onChange(EMPTY);
      keys.renew();
      onSent();
      void dialog.tell('Report sent', thanks);
    },
    {
      question: { ...question, yes: 'Send report', isDestructive: true },
      failure: { title: failure, message: 'Please check your connection and try again.' },
    },
  );
  return { draft, onChange, isSending: sending.isBusy, onSend: sending.run };
}

interface Props extends ReturnType<typeof useReport> {
  intro: string;
  reasons: readonly string[];
  button: { label: string; spoken: string };
}

/** The form for reporting a member, or something they wrote, to the people who run the service. */
export function ReportForm({ intro, reasons, draft, onChange, button, isSending, onSend }: Props) {
  return (
    <FormLock value={isSending}>
      <View style={styles.form}>
        <Text style={styles.intro}>{intro}</Text>
        <Choices
          question="Reason"
          options={reasons.map((reason) => ({ key: reason, label: reason }))}
          chosen={draft.reason}
          onChoose={(reason) => onChange({ ...draft, reason })}
        />
        <TextField
          label="Additional details (optional)"
          spoken="Additional report details"
          placeholder="Tell us what happened…"
          multiline
          maxLength={MAX_LENGTH}
          showsCount
          value={draft.details}
          onChangeText={(details) => onChange({ ...draft, details })}
        />
        <Button
          Icon={Flag}
          kind="danger"
          label={isSending ? 'Sending…' : button.label}
          spoken={button.spoken}
          isBusy={isSending}
          disabled={draft.reason === ''}
          onPress={onSend}
        />
      </View>
    </FormLock>
  );
}

const styles = StyleSheet.create({
  form: { gap: 14 },
  intro: { color: colours.muted, fontSize: 15, lineHeight: 21 },
});
