import { useState } from 'react';
import { NO_REPORT, ReportForm } from '@/components/people/ReportForm';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { createRequestKeys } from '@/lib/api/requestKey';
import { type ForumContentTarget, reportContent } from '@/lib/forum/writing';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

const REASONS = [
  'Safety concern',
  'Harassment or abuse',
  'Spam or misleading',
  'Inappropriate content',
  'Privacy concern',
  'Something else',
];

interface Props {
  target: ForumContentTarget;
  onClose: () => void;
}

/** Mounted while somebody reports something, so that each report begins empty. */
export function ForumReportModal({ target, onClose }: Props) {
  const [draft, setDraft] = useState(NO_REPORT);
  const [keys] = useState(createRequestKeys);
  const what = target.kind === 'post' ? 'post' : 'comment';
  const report = useAction(
    async () => {
      await reportContent(target, draft, keys);
      onClose();
      void dialog.tell(
        'Report sent',
        'Thank you. Your report is private and the Scarrowden team will review it.',
      );
    },
    {
      question: {
        title: `Report this ${what}?`,
        message: 'Your report is private. The Scarrowden team will review it.',
        yes: 'Send report',
        isDestructive: true,
      },
      failure: { title: 'Report not sent', message: 'Please check your connection and try again.' },
    },
  );
  return (
    <BottomSheet
      visible
      title={`Report ${what}`}
      closeLabel="Close report form"
      subtitle="Only the Scarrowden team can see your report."
      isBusy={report.isBusy}
      staysOnTapAbove={draft.details !== ''}
      onClose={onClose}
    >
      <ReportForm
        intro="Choose the reason that best describes the problem."
        reasons={REASONS}
        draft={draft}
        onChange={setDraft}
        button={{ label: 'Continue', spoken: 'Send private forum report' }}
        isSending={report.isBusy}
        onSend={report.run}
      />
    </BottomSheet>
  );
}
