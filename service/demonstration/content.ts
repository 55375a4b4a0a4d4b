import type { NotificationKind } from '../notifications/notify';
import type { Place } from './walks';

/** The account to sign in with; the administrator and the unverified account have the same password. */
export const DEMONSTRATION_ACCOUNT = { email: 'demo@scarrowden.example', password: 'up the long ridge' };

export const WALKERS = {
  rowan: {
    name: 'Rowan Airey',
    email: DEMONSTRATION_ACCOUNT.email,
    location: 'Keswick',
    bio: 'Slow uphill, slower downhill.',
  },
  moira: { name: 'Moira Strachan', email: 'moira@scarrowden.example', location: 'Drymen', bio: '' },
  tom: {
    name: 'Tom Fenwick',
    email: 'tom@scarrowden.example',
    location: 'Penrith',
    bio: 'Two dogs, one map.',
  },
  sian: { name: 'Siân Pryce', email: 'sian@scarrowden.example', location: 'Brecon', bio: '' },
  declan: {
    name: 'Declan Rooney',
    email: 'declan@scarrowden.example',
    location: 'Newcastle, Co. Down',
    bio: '',
  },
  admin: { name: 'Hazel Garth', email: 'admin@scarrowden.example', location: null, bio: '' },
  unverified: { name: 'Nell Marsh', email: 'unverified@scarrowden.example', location: null, bio: '' },
};

export type Walker = keyof typeof WALKERS;

export interface Walk {
  by: Walker;
  daysAgo: number;
  /** The hour at which the walk starts. */
  atHour?: number;
  type: string;
  fells: string[];
  description: string;
  isPrivate?: boolean;
  way: Place[];
}

export const CAT_BELLS: Walk = {
  by: 'rowan',
  daysAgo: 2,
  type: 'hiking',
  fells: ['Cat Bells'],
  description: 'Up before the crowds. Cloud on Skiddaw, sun on the lake.',
  way: [
    [54.5803, -3.1683, 130],
    [54.5745, -3.17, 338],
    [54.5681, -3.1713, 451],
    [54.5635, -3.1705, 361],
    [54.5612, -3.1652, 190],
    [54.571, -3.1632, 170],
    [54.5803, -3.1683, 130],
  ],
};

export const WALKS: Walk[] = [
  CAT_BELLS,
  {
    by: 'rowan',
    daysAgo: 9,
    type: 'hiking',
    fells: ['Helvellyn'],
    description: 'Striding Edge with a dry rock and no wind, at last.',
    isPrivate: true,
    way: [
      [54.5443, -2.9497, 150],
      [54.5343, -2.9877, 710],
      [54.5262, -3.004, 863],
      [54.527, -3.0165, 950],
      [54.5297, -3, 720],
      [54.5443, -2.9497, 150],
    ],
  },
  {
    by: 'moira',
    daysAgo: 1,
    type: 'hiking',
    fells: ['Ben Lomond'],
    description: '',
    way: [
      [56.1525, -4.6422, 20],
      [56.17, -4.63, 500],
      [56.1903, -4.6331, 974],
      [56.17, -4.63, 500],
      [56.1525, -4.6422, 20],
    ],
  },
  {
    by: 'tom',
    daysAgo: 3,
    type: 'dog_walk',
    fells: [],
    description: 'Both dogs swam. Neither was asked to.',
    way: [
      [54.608, -2.83, 150],
      [54.598, -2.845, 160],
      [54.592, -2.862, 155],
      [54.608, -2.83, 150],
    ],
  },
  {
    by: 'sian',
    daysAgo: 4,
    type: 'trail_running',
    fells: ['Corn Du', 'Pen y Fan'],
    description: '',
    way: [
      [51.8725, -3.4775, 440],
      [51.8806, -3.4415, 873],
      [51.8838, -3.4365, 886],
      [51.8725, -3.4775, 440],
    ],
  },
  {
    by: 'declan',
    daysAgo: 6,
    type: 'hiking',
    fells: ['Slieve Donard'],
    description: 'Along the wall from the col. The sea was there the whole way up.',
    way: [
      [54.206, -5.897, 20],
      [54.184, -5.937, 580],
      [54.1803, -5.9206, 850],
      [54.184, -5.937, 580],
      [54.206, -5.897, 20],
    ],
  },
];

export const NOTIFICATIONS: { from: Walker; type: NotificationKind; message?: string; isRead?: boolean }[] = [
  { from: 'sian', type: 'new_follower', isRead: true },
  { from: 'tom', type: 'activity_comment', message: 'You had the better of the weather.' },
  { from: 'moira', type: 'activity_like' },
];

/** The demonstration account's conversations, oldest message first. The last `unread` messages are new. */
export const CONVERSATIONS: {
  group?: string;
  unread: number;
  messages: [from: Walker, content: string][];
}[] = [
  {
    unread: 0,
    messages: [
      ['rowan', 'Is the bridge at the beck mended yet?'],
      ['tom', 'Since Tuesday. Dogs approve.'],
    ],
  },
  {
    group: 'Mournes in May',
    unread: 1,
    messages: [
      ['declan', 'Two nights or three?'],
      ['rowan', 'Three, if the forecast holds.'],
      ['sian', 'Three. I am bringing the stove.'],
    ],
  },
  {
    unread: 2,
    messages: [
      ['moira', 'Ben Lomond was clear to Arran yesterday.'],
      ['moira', 'Come north!'],
    ],
  },
];
