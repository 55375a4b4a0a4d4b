import { addPhoto } from '../activities/photos';
import { setTrack } from '../activities/store';
import type { TrackPoint } from '../activities/track';
import type { Database } from '../core/database';
import { readShipped } from '../country/data';
import { everybody } from './people';
import { addWalks } from './peopleAndWalks';

const newestOn = (database: Database, hill: string, userId: number) =>
  database.first<{ id: number; points: string }>(
    `SELECT activities.id, points FROM activities JOIN activity_tracks ON activity_tracks.activity_id = activities.id
     JOIN activity_fells ON activity_fells.activity_id = activities.id
     WHERE activity_fells.name = ? AND user_id = ? ORDER BY start_time DESC`,
    hill,
    userId,
  )!;

/** Adds a made-up heart rate that follows the slope with a short delay. */
function withHeart(track: TrackPoint[]): TrackPoint[] {
  let beats = 92;
  return track.map((point, at) => {
    const before = track[at - 1] ?? point;
    const climb = (point.ele ?? 0) - (before.ele ?? 0);
    beats += 0.06 * (118 + 7 * climb - beats);
    return { ...point, hr: Math.round(beats + 4 * Math.sin(at / 3)) };
  });
}

export function addActivities(database: Database) {
  const people = everybody(database);
  addWalks(database, people, 'ownWalks.txt');
  const rowan = people.rowan!;
  const gable = newestOn(database, 'Great Gable', rowan);
  setTrack(database, gable.id, withHeart(JSON.parse(gable.points)));
  for (const friend of ['freya', 'jonah']) {
    database.insert('activity_participants', {
      activity_id: gable.id,
      user_id: people[friend]!,
      status: 'accepted',
    });
  }
  const skiddaw = newestOn(database, 'Skiddaw', rowan);
  setTrack(database, skiddaw.id, withHeart(JSON.parse(skiddaw.points)));
  database.update('activities', skiddaw.id, { source_id: 'strava:90210', recorded_live: 0 });
  const pike = newestOn(database, 'Scafell Pike', rowan);
  database.update('activities', pike.id, { source_id: 'stitch', recorded_live: 0 });
  addPhoto(database, gable.id, {
    media_type: 'video/mp4',
    content: readShipped('viewFromGable.mp4'),
    caption: 'All the way round, with the wind turned off',
  });
}
