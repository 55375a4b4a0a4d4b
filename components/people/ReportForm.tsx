import Flag from 'lucide-react-native/icons/flag';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Choices } from '@/components/ui/Choices';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { colours } from '@/lib/ui/theme';

const MOST_LETTERS = 1000;

interface ReportDraft {
  /** "" until one is chosen. */
  reason: string;
  details: string;
}

export const NO_REPORT: ReportDraft = { reason: '', details: '' };

interface Props {
  intro: string;
  reasons: readonly string[];
  draft: ReportDraft;
  onChange: (draft: ReportDraft) => void;
  button: { label: string; spoken: string };
  isSending: boolean;
  onSend: () => void;
}

/** What is wrong with somebody or with what they wrote, for the people who run the service. */
export function ReportForm({ intro, reasons, draft, onChange, button, isSending, onSend }: Props) {
  return (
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
        maxLength={MOST_LETTERS}
        showsCount
        disabled={isSending}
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
  );
}

const styles = StyleSheet.create({
  form: { gap: 14 },
  intro: { color: colours.muted, fontSize: 15, lineHeight: 21 },
});
