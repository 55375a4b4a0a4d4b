import { useCallback, useSyncExternalStore } from 'react';
import { useFocusEffect } from '@/platform/screenFocus';
import {
  getNotificationUnreadCount,
  refreshNotificationUnreadCount,
  subscribeToNotificationUnreadCount,
} from './unreadCount';

/** The number on the bell. If enabled, it is loaded again each time the screen comes to the front. */
export function useNotificationUnreadCount(isEnabled = true): number {
  useFocusEffect(
    useCallback(() => {
      if (isEnabled) void refreshNotificationUnreadCount();
    }, [isEnabled]),
  );
  return useSyncExternalStore(subscribeToNotificationUnreadCount, getNotificationUnreadCount);
}
