import { daysFromToday, formatAge, formatDate } from '@/lib/ui/format';

/** The age of a conversation's last message. */
export const timeAgo = (time: string): string =>
  formatAge(time, { now: 'now', ending: '', dateFromDay: 7 }) ?? 'Recently';

/** The label above the first message of a day. */
export function fmtDateLabel(time: string): string {
  const days = daysFromToday(time);
  if (days === 0) return 'Today';
  if (days === -1) return 'Yesterday';
  return formatDate(time, 'D MMM HH:mm') ?? 'Recent';
}

/** The time below each message. */
export const fmtTime = (time: string): string => formatDate(time, 'HH:mm') ?? '--:--';

/** False when either time is unknown. */
export function sameDay(first: string, second: string): boolean {
  const day = daysFromToday(first);
  return day !== null && day === daysFromToday(second);
}
