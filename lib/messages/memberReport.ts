import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { requestAsUser } from '@/lib/session/asUser';

export const MEMBER_REPORT_REASONS = [
  'Safety concern',
  'Harassment or abuse',
  'Spam or misleading',
  'Inappropriate content',
  'Impersonation',
  'Privacy concern',
  'Something else',
];

interface Report {
  reason: string;
  details: string;
}

export const reportMember = (memberId: string, conversationId: string, { reason, details }: Report) =>
  requestAsUser(
    webApi(`/community/users/${encodeURIComponent(memberId)}/report`),
    jsonBody({ reason, details: details.trim(), conversationId: Number(conversationId) }),
  );
