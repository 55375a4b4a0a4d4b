import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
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

export async function reportMember(
  memberId: string,
  conversationId: string,
  { reason, details }: Report,
  keys: IdempotencyKeys,
) {
  const body = { reason, details: details.trim(), conversationId: Number(conversationId) };
  const path = webApi(`/community/users/${encodeURIComponent(memberId)}/report`);
  await requestAsUser(path, await keys.add(jsonBody(body)));
}
