import { activityTypeColor, activityTypeLabel, normalizeActivityType } from '@/lib/activityTypes';
import { asText } from '@/lib/api/read';
import { daysFromToday, formatDate } from '@/lib/ui/format';

interface Labelled {
  activityType?: string | null;
  sourceId?: string | null;
}

const JOURNAL_COLOUR = '#a78bfa';

const isJournalType = (type: unknown) => (asText(type) ?? '').trim().toLowerCase() === 'journal';

/** Written by hand, with or without a track. */
export const isJournalActivity = (activity: Labelled | null | undefined): boolean =>
  activity?.sourceId === 'journal' || isJournalType(activity?.activityType);

export type BadgeKey = ReturnType<typeof normalizeActivityType> | 'journal';

export interface ActivityBadge {
  key: BadgeKey;
  label: string;
  color: string;
}

/** What kind of activity it is, wherever it is shown. */
export function activityBadge(type: string | null | undefined): ActivityBadge | null {
  if (!type) return null;
  if (isJournalType(type)) return { key: 'journal', label: 'Journal', color: JOURNAL_COLOUR };
  return { key: normalizeActivityType(type), label: activityTypeLabel(type), color: activityTypeColor(type) };
}

const DAY_NAMES = new Map([
  [0, 'Today at '],
  [-1, 'Yesterday at '],
]);

/** "Today at 09:05", "Yesterday at 18:02", "3 Mar 2024 09:05", or "" for anything that is no date. */
export function formatActivityDateLabel(value: string | null, now = new Date()): string {
  const dayName = DAY_NAMES.get(daysFromToday(value, now) ?? Number.NaN);
  return dayName ? `${dayName}${formatDate(value, 'HH:mm')}` : (formatDate(value, 'D MMM YYYY HH:mm') ?? '');
}
