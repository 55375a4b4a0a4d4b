import { changeSettings } from '../accounts/settings';
import type { Database } from '../core/database';
import { walkerIds } from './people';

export function addSettings(database: Database) {
  const { rowan } = walkerIds(database);
  changeSettings(database, rowan, {
    stravaConnected: true,
    weightKg: 74,
    heightCm: 178,
    age: 41,
    testsRecording: true,
  });
  database.insert('privacy_zones', {
    user_id: rowan,
    label: 'Home',
    lat: 54.6013,
    lng: -3.1347,
    radius_m: 200,
  });
  const pest = database.insert('users', {
    name: 'Summit Bargains',
    email: 'bargains@scarrowden.example',
    email_verified: true,
  });
  database.insert('blocks', { blocker_id: rowan, blocked_id: pest });
}
