import { hiddenPlacesOf } from '../accounts/privacyZones';
import type { Core } from '../core/http';
import type { Hill } from '../country/hills';
import { photosSeenBy } from './photos';
import { type Activity, type Detail, maySeeDetail } from './store';
import { visibleStretches } from './track';

/** Recordings have no step counts, so they are estimated from the distance. Climbing has no steps. */
const STEPS_PER_KM = new Map([
  ['hiking', 1500],
  ['running', 1200],
  ['trail_running', 1300],
  ['canicross', 1200],
  ['indoor_climbing', 0],
  ['outdoor_climbing', 0],
]);
const STEPS_PER_KM_ELSE = 1400;

const footstepsOf = ({ distance_m, activity_type }: Activity) =>
  Math.round((distance_m / 1000) * (STEPS_PER_KM.get(activity_type) ?? STEPS_PER_KM_ELSE));

type Replying = Pick<Core, 'database' | 'catalogue'>;

/**
 * An activity as lists and pages read it. Only `mapPoints`, the whole track, is missing, because only pages
 * need it. Some facts appear under several names, since different parts of the app read different names.
 */
export function activityReply({ database, catalogue }: Replying, activity: Activity, viewerId: number) {
  const { id, user_id: ownerId } = activity;
  const isOwner = ownerId === viewerId;
  const shows = (detail: Detail) => maySeeDetail(activity, viewerId, detail);

  const fells = database.all<{ name: string; is_tagged: 0 | 1 }>(
    'SELECT name, is_tagged FROM activity_fells WHERE activity_id = ? ORDER BY position',
    id,
  );
  const hillOf = ({ name }: { name: string }) => hillReply(name, catalogue().byName.get(name));
  const reached = fells.filter((fell) => !fell.is_tagged).map(hillOf);
  const photos = photosSeenBy(database, activity, viewerId);
  const sketch = shows('map') ? sketchSeen(database, activity, isOwner) : [];
  const countOf = (table: string) =>
    `(SELECT count(*) FROM ${table} JOIN guests_seen USING (activity_id)
      WHERE guests_seen.id = user_id AND activity_id = ?1 AND viewer_id = ?2)`;
  const mine = database.first<{ liked: 0 | 1; saved: 0 | 1; likes: number; comments: number }>(
    `SELECT EXISTS (SELECT 1 FROM activity_likes WHERE activity_id = ?1 AND user_id = ?2) AS liked,
       EXISTS (SELECT 1 FROM activity_saves WHERE activity_id = ?1 AND user_id = ?2) AS saved,
       ${countOf('activity_likes')} AS likes, ${countOf('activity_comments')} AS comments`,
    id,
    viewerId,
  )!;

  return {
    id,
    name: activity.name,
    description: activity.description,
    activityType: activity.activity_type,
    // With the number, others could open the walk on Strava, where other privacy settings apply.
    sourceId: isOwner ? activity.source_id : (activity.source_id?.replace(/\d+$/, '') ?? null),
    startTime: activity.start_time,
    // The user's own lists sort by this. It is the day of the walk, even if the walk was uploaded later.
    createdAt: activity.start_time,
    updatedAt: activity.updated_at,
    deletedAt: activity.deleted_at,
    duration: activity.duration_secs,
    durationSecs: activity.duration_secs,
    distance: activity.distance_m,
    ascent: activity.ascent_m,
    descent: activity.descent_m,
    pace: shows('pace') ? paceOf(activity) : null,
    steps: activity.completed ? footstepsOf(activity) : 0,
    temperature: activity.temperature,
    weatherCondition: activity.weather_condition,
    locationName: activity.location_name,
    isOwner,
    isPrivate: activity.is_private === 1,
    completed: activity.completed === 1,
    recordedLive: activity.recorded_live === 1,
    isHighlighted: activity.highlighted === 1,
    visibilitySettings: JSON.parse(activity.visibility_settings),
    viewerId: viewerId || null,
    user: database.first('SELECT id, name, image FROM users WHERE id = ?', ownerId),
    participants: database.all(
      `SELECT guests_seen.id, name, image FROM activity_participants JOIN guests_seen USING (activity_id)
       WHERE guests_seen.id = user_id AND activity_id = ? AND viewer_id = ? AND status = 'accepted'
       ORDER BY activity_participants.id`,
      id,
      viewerId,
    ),
    hasGpx: sketch.length > 0 && shows('allowGpxDownload'),
    tracePoints: sketch.flat(),
    traceSegments: sketch.length > 1 ? sketch : null,
    waypoints: JSON.parse(activity.waypoints),
    shortestRoute: activity.shortest_route === 1,
    baggedFells: reached,
    fellNames: reached,
    fellPoints: reached.filter(({ lat }) => lat !== null),
    summitedFells: reached,
    summitedFellData: reached,
    taggedFells: fells.filter((fell) => fell.is_tagged).map(hillOf),
    photos,
    coverPhotoUrl: photos[0]?.url ?? null,
    isLiked: mine.liked === 1,
    isSaved: mine.saved === 1,
    likeCount: mine.likes,
    commentCount: mine.comments,
  };
}

function sketchSeen(database: Core['database'], { id, user_id: ownerId }: Activity, isOwner: boolean) {
  const row = database.first<{ sketch: string }>(
    'SELECT sketch FROM activity_tracks WHERE activity_id = ?',
    id,
  );
  const sketch: [number, number][][] = row ? JSON.parse(row.sketch) : [];
  if (isOwner || sketch.length === 0) return sketch;
  const isHidden = hiddenPlacesOf(database, ownerId, sketch.flat());
  return sketch.flatMap((stretch) => visibleStretches(stretch, (pair) => pair, isHidden));
}

/** A hill of an activity. A hill that isn't in the catalogue only has its name. */
function hillReply(name: string, hill?: Hill) {
  const [lng, lat] = hill?.position ?? [null, null];
  const metres = hill?.metres ?? 0;
  return {
    id: hill?.slug ?? name,
    name,
    slug: hill?.slug ?? null,
    classification: hill?.lists[0]?.label ?? null,
    metres,
    height: metres,
    lat,
    lng,
    ...Object.fromEntries((hill?.lists ?? []).map(({ flag }) => [flag, true])),
  };
}

/** Pace as minutes and seconds per kilometre: "17:05". */
function paceOf({ distance_m, duration_secs }: Activity): string | null {
  if (distance_m < 100 || duration_secs <= 0) return null;
  const seconds = Math.round(duration_secs / (distance_m / 1000));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
