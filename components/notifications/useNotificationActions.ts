import { useState } from 'react';
import { createNotifications } from '@/lib/notifications/list';
import type { AppNotification } from '@/lib/notifications/record';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

const TRY_AGAIN = 'Please check your connection and try again.';

const isFollow = ({ type }: AppNotification) => type === 'follow_request';

/** The list and the actions of its buttons. Only one action of each kind runs at a time. */
export function useNotificationActions() {
  const [list] = useState(createNotifications);

  const updateNotificationReadState = useAction(
    (item: AppNotification) => list.updateNotificationReadState(item, !item.isRead),
    {
      failure: { title: 'Notification not updated', message: TRY_AGAIN },
    },
  );
  const deleteNotification = useAction(list.deleteNotification, {
    failure: { title: 'Notification not deleted', message: TRY_AGAIN },
  });
  const manageNotification = useAction(
    async (item: AppNotification, name: string) => {
      const choice = await dialog.ask('Manage notification', `${name}: choose what you want to do.`, [
        { answer: 'cancel', text: 'Cancel', style: 'cancel' },
        { answer: 'read', text: item.isRead ? 'Mark as unread' : 'Mark as read' },
        { answer: 'delete', text: 'Delete', style: 'destructive' },
      ]);
      if (choice === 'read') await updateNotificationReadState.run(item);
      if (choice === 'delete') await deleteNotification.run(item);
    },
    { failure: { title: 'Notification not updated', message: TRY_AGAIN } },
  );

  const answer = useAction(
    (item: AppNotification, isAccepted: boolean) =>
      (isFollow(item) ? list.answerFollow : list.answerInvitation)(item, isAccepted),
    {
      failure: (item) => ({
        title: isFollow(item) ? 'Could not update follow request' : 'Could not update activity invite',
        message: TRY_AGAIN,
        overridesErrorMessage: true,
      }),
    },
  );

  const markAllRead = useAction(list.markAllRead, {
    failure: { title: 'Could not update notifications', message: TRY_AGAIN, overridesErrorMessage: true },
  });
  const deleteAll = useAction(
    async () => {
      try {
        await list.deleteAll();
      } catch (error) {
        void list.pages.run('pull');
        throw error;
      }
    },
    {
      question: {
        title: 'Clear all notifications',
        message: 'This will permanently remove all your notifications. This cannot be undone.',
        yes: 'Clear all',
        isDestructive: true,
      },
      failure: {
        title: 'Could not clear notifications',
        message: 'Your notifications may not have been removed. Refresh and try again.',
        overridesErrorMessage: true,
      },
    },
  );

  return {
    list,
    manageNotification: manageNotification.run,
    /** The notification that is being changed, for its spinner. */
    changed: (updateNotificationReadState.busyWith ?? deleteNotification.busyWith)?.[0].id,
    isManaging: manageNotification.isBusy,
    answer: answer.run,
    isAnswering: answer.isBusy,
    /** The notification whose answer is being sent. */
    answered: answer.busyWith?.[0].id,
    markAllRead,
    deleteAll,
  };
}

export type NotificationActions = ReturnType<typeof useNotificationActions>;
