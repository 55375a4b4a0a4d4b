import { activityTypeColor, activityTypeLabel, normalizeActivityType } from '@/lib/activityTypes';
import { asText } from '@/lib/api/read';
import { daysFromToday, formatDate } from '@/lib/ui/format';

interface Labelled {
  activityType?: string | null;
  sourceId?: string | null;
}

const JOURNAL_COLOUR = '#a78bfa';

const isJournalType = (type: unknown) => (asText(type) ?? '').trim().toLowerCase() === 'journal';

/** Whether it is a journal entry, which may also have a track. */
export const isJournalActivity = (activity: Labelled | null | undefined): boolean =>
  activity?.sourceId === 'journal' || isJournalType(activity?.activityType);

export type BadgeKey = ReturnType<typeof normalizeActivityType> | 'journal';

export interface ActivityBadge {
  key: BadgeKey;
  label: string;
  color: string;
}

/** The badge for an activity type, the same on every screen. */
export function activityBadge(type: string | null | undefined): ActivityBadge | null {
  if (!type) return null;
  if (isJournalType(type)) return { key: 'journal', label: 'Journal', color: JOURNAL_COLOUR };
  return { key: normalizeActivityType(type), label: activityTypeLabel(type), color: activityTypeColor(type) };
}

const DAY_NAMES = new Map([
  [0, 'Today at '],
  [-1, 'Yesterday at '],
]);

/** "Today at 09:05", "Yesterday at 18:02" or "3 Mar 2024 09:05". An invalid date gives "". */
export function formatActivityDateLabel(value: string | null, now = new Date()): string {
  const dayName = DAY_NAMES.get(daysFromToday(value, now) ?? Number.NaN);
  return dayName ? `${dayName}${formatDate(value, 'HH:mm')}` : (formatDate(value, 'D MMM YYYY HH:mm') ?? '');
}
