import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { NO_REPORT, ReportForm } from '@/components/people/ReportForm';
import { Button } from '@/components/ui/Button';
import type { MemberSummary } from '@/lib/api/members';
import { createRequestKeys } from '@/lib/api/requestKey';
import { MEMBER_REPORT_REASONS, reportMember } from '@/lib/messages/memberReport';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

interface Props {
  member: MemberSummary;
  conversationId: string;
  onBack: () => void;
}

export function MemberReport({ member: { id, name }, conversationId, onBack }: Props) {
  const [draft, setDraft] = useState(NO_REPORT);
  const [keys] = useState(createRequestKeys);
  const report = useAction(
    async () => {
      await reportMember(id, conversationId, draft, keys);
      onBack();
      void dialog.tell(
        'Report sent',
        'Thank you for reporting this. The Scarrowden team will review it privately.',
      );
    },
    {
      question: {
        title: `Report ${name}?`,
        message:
          'Your report is private. Scarrowden will review it, and the member will not be told who submitted it.',
        yes: 'Send report',
        isDestructive: true,
      },
      failure: { title: 'Could not send report', message: 'Please check your connection and try again.' },
    },
  );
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
        intro="Choose the reason that best describes what happened. Your report is private and goes directly to the Scarrowden team."
        reasons={MEMBER_REPORT_REASONS}
        draft={draft}
        onChange={setDraft}
        button={{ label: 'Send report', spoken: 'Send private member report' }}
        isSending={report.isBusy}
        onSend={report.run}
      />
    </>
  );
}

const styles = StyleSheet.create({ back: { alignSelf: 'flex-start', marginVertical: -8, marginLeft: -14 } });
