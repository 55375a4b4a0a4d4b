import type { ActivityDetail } from '@/lib/activities/activityDetail';
import type { ActivityRecords } from '@/lib/activities/activityParts';
import { routeToPlan } from '@/lib/activities/pageFacts';
import { activityMapAuthReturnRoute, signInRoute } from '@/lib/navigation/returnRoutes';
import type { Session } from '@/lib/session/currentSession';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { openOnMap } from '@/tasks/routeHandOff';

/** A walk is shown on the map, a planned route can be changed there. Either way the map asks for an account. */
export function openActivityOnMap(
  activity: ActivityDetail,
  parts: ActivityRecords,
  session: Session | null | undefined,
) {
  const { id, completed } = activity;
  if (!session) {
    // The sign-in forgets what was handed over, so the map is told to load it.
    navigation.push(signInRoute(activityMapAuthReturnRoute(id)));
  } else if (completed) {
    navigation.push(`/(tabs)/map?loadActivityId=${encodeURIComponent(id)}`);
  } else {
    const route = routeToPlan(activity, parts);
    if (route) openOnMap(route, activity);
    else void dialog.tell('No route to load', 'This planned route does not have a valid route line yet.');
  }
}
