import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet } from 'react-native';
import { ReportForm, useReport } from '@/components/people/ReportForm';
import { Button } from '@/components/ui/Button';
import type { MemberSummary } from '@/lib/api/members';
import { MEMBER_REPORT_REASONS, reportMember } from '@/lib/messages/memberReport';

/** The report about the other person. Call this where it stays mounted while the form is closed. */
export const useMemberReport = (
  { id, name }: Pick<MemberSummary, 'id' | 'name'>,
  conversationId: string,
  onSent: () => void,
) =>
  useReport({
    send: (draft, keys) => reportMember(id, conversationId, draft, keys),
    onSent,
    question: {
      title: `Report ${name}?`,
      message:
        'Your report is private. Scarrowden will review it, and the member will not be told who submitted it.',
    },
    thanks: 'Thank you for reporting this. The Scarrowden team will review it privately.',
    failure: 'Could not send report',
  });

interface Props {
  report: ReturnType<typeof useMemberReport>;
  onBack: () => void;
}

export function MemberReport({ report, onBack }: Props) {
  return (
    <>
      <Button
        kind="quiet"
        size="small"
        Icon={ChevronLeft}
        label="Chat settings"
        spoken="Back to chat settings"
        onPress={onBack}
        style={styles.back}
      />
      <ReportForm
        {...report}
        intro="Choose the reason that best describes what happened. Your report is private and goes directly to the Scarrowden team."
        reasons={MEMBER_REPORT_REASONS}
        button={{ label: 'Send report', spoken: 'Send private member report' }}
      />
    </>
  );
}

const styles = StyleSheet.create({ back: { alignSelf: 'flex-start', marginVertical: -8, marginLeft: -14 } });
