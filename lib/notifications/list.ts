import { jsonBody } from '@/lib/api/client';
import { asObject, boundedObjectArray, readId, readText } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { createPages } from '@/lib/ui/pages';

const PAGE_SIZE = 50;

export interface AppNotification {
  id: string;
  who: string;
  message: string;
  isRead: boolean;
}

function readNotifications(value: unknown): AppNotification[] {
  return boundedObjectArray(value, PAGE_SIZE).flatMap((each) => {
    const id = readId(each.id);
    const who = readText(asObject(each.actor).name, 500) ?? 'Scarrowden';
    return id ? { id, who, message: readText(each.message, 2000) ?? '', isRead: each.isRead === true } : [];
  });
}

const edits = createEdits<AppNotification>();

export const createNotifications = () =>
  createPages<AppNotification>({
    size: PAGE_SIZE,
    edits,
    retries: true,
    async load(page, signal) {
      const reply = asObject(await askAsUser(`/notifications?page=${page}&limit=${PAGE_SIZE}`, { signal }));
      const { nextPage } = asObject(reply.pagination);
      return {
        items: readNotifications(reply.notifications),
        nextPage: typeof nextPage === 'number' && Number.isInteger(nextPage) ? nextPage : null,
      };
    },
  });

export const setRead = (item: AppNotification, isRead: boolean) =>
  edits.make(item.id, { isRead }, () =>
    askAsUser(`/notifications/${item.id}`, jsonBody({ isRead }, 'PATCH')),
  );
