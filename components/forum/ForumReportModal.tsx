import { ReportForm, useReport } from '@/components/people/ReportForm';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { type ForumContentTarget, reportContent } from '@/lib/forum/writing';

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

/**
 * The form for reporting a post or reply. Mounted only while it is open, so that each report starts empty.
 */
export function ForumReportModal({ target, onClose }: Props) {
  const what = target.kind === 'post' ? 'post' : 'comment';
  const report = useReport({
    send: (draft, keys) => reportContent(target, draft, keys),
    onSent: onClose,
    question: {
      title: `Report this ${what}?`,
      message: 'Your report is private. The Scarrowden team will review it.',
    },
    thanks: 'Thank you. Your report is private and the Scarrowden team will review it.',
    failure: 'Report not sent',
  });
  return (
    <BottomSheet
      visible
      title={`Report ${what}`}
      closeLabel="Close report form"
      subtitle="Only the Scarrowden team can see your report."
      isBusy={report.isSending}
      staysOpenOnOutsideTap={report.draft.details !== ''}
      onClose={onClose}
    >
      <ReportForm
        {...report}
        intro="Choose the reason that best describes the problem."
        reasons={REASONS}
        button={{ label: 'Continue', spoken: 'Send private forum report' }}
      />
    </BottomSheet>
  );
}
