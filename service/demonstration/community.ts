import type { Step } from '../core/database';
import { walkerIds } from './people';

export const communityDemonstration: Step[] = [
  (database) => {
    const { rowan, moira, tom, sian, declan } = walkerIds(database);
    const accepted: [follower: number, followed: number][] = [
      [rowan, moira],
      [rowan, tom],
      [rowan, sian],
      [moira, rowan],
      [tom, rowan],
      [tom, declan],
      [sian, rowan],
      [sian, declan],
    ];
    for (const [follower_id, followed_id] of accepted) {
      database.insert('follows', { follower_id, followed_id, status: 'accepted' });
    }
  },
];
