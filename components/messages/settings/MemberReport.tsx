import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet } from 'react-native';
import { ReportForm, useReport } from '@/components/people/ReportForm';
import { Button } from '@/components/ui/Button';
import type { MemberSummary } from '@/lib/api/members';
import { MEMBER_REPORT_REASONS, reportMember } from '@/lib/messages/memberReport';

interface Props {
  member: MemberSummary;
  conversationId: string;
  onBack: () => void;
}

export function MemberReport({ member: { id, name }, conversationId, onBack }: Props) {
  const report = useReport({
    send: (draft, keys) => reportMember(id, conversationId, draft, keys),
    onSent: onBack,
    question: {
      title: `Report ${name}?`,
      message:
        'Your report is private. Scarrowden will review it, and the member will not be told who submitted it.',
    },
    thanks: 'Thank you for reporting this. The Scarrowden team will review it privately.',
    failure: 'Could not send report',
  });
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
