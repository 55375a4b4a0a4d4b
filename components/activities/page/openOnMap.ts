import type { ActivityDetail } from '@/lib/activities/activityDetail';
import type { ActivityRecords } from '@/lib/activities/activityParts';
import { routeToPlan } from '@/lib/activities/pageFacts';
import { activityMapAuthReturnRoute, signInRoute } from '@/lib/navigation/returnRoutes';
import type { Session } from '@/lib/session/currentSession';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { openOnMap } from '@/tasks/routeHandOff';

/**
 * Shows a recorded walk on the map, or opens a planned route there for editing, in place of its page. Both need an
 * account.
 */
export function openActivityOnMap(
  activity: ActivityDetail,
  parts: ActivityRecords,
  session: Session | null | undefined,
) {
  const { id, completed } = activity;
  if (!session) {
    // Signing in would clear a route that was handed over. The map loads it afterwards instead.
    navigation.push(signInRoute(activityMapAuthReturnRoute(id)));
  } else if (completed) {
    navigation.push(`/(tabs)/map?loadActivityId=${encodeURIComponent(id)}`);
  } else {
    const route = routeToPlan(activity, parts);
    if (route) openOnMap(route, activity, 'replace');
    else void dialog.tell('No route to load', 'This planned route does not have a valid route line yet.');
  }
}
