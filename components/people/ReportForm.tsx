import Flag from 'lucide-react-native/icons/flag';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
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
      <View role="radiogroup" aria-label="Reason">
        {reasons.map((reason) => {
          const isChosen = reason === draft.reason;
          return (
            <Press
              key={reason}
              role="radio"
              aria-label={reason}
              aria-checked={isChosen}
              onPress={() => onChange({ ...draft, reason })}
              style={styles.reason}
            >
              <Text style={[styles.reasonText, isChosen && styles.chosen]}>{reason}</Text>
              <View style={[styles.ring, isChosen && styles.ringChosen]}>
                {isChosen && <View style={styles.dot} />}
              </View>
            </Press>
          );
        })}
      </View>
      <TextField
        label="Additional details (optional)"
        spoken="Additional report details"
        placeholder="Tell us what happened…"
        multiline
        maxLength={MOST_LETTERS}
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
  );
}

const styles = StyleSheet.create({
  form: { gap: 14 },
  intro: { color: colours.muted, fontSize: 15, lineHeight: 21 },
  reason: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  reasonText: { flex: 1, color: colours.text, fontSize: 16 },
  chosen: { fontWeight: '700' },
  ring: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ringChosen: { borderColor: colours.leaf },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: colours.leaf },
});
