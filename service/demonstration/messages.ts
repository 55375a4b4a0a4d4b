import type { Database } from '../core/database';
import { storeUpload } from '../core/uploads';
import type { Walker } from './content';
import { routeFile, timeAgo } from './forum';
import { walkerIds } from './people';
import { curlewCall } from './sounds';

interface Line {
  by: Walker;
  hoursAgo: number;
  text?: string;
  /** Name of a generated picture. */
  photo?: string;
  /** Shares one of the sender's own walks. */
  sharesWalk?: boolean;
  file?: Parameters<typeof storeUpload>[2];
}

const CURLEW = { name: 'curlew.wav', type: 'audio/wav', kind: 'audio' as const, content: curlewCall(4) };

const WITH_MOIRA: Line[] = [
  { by: 'moira', hoursAgo: 30, photo: 'ben-lomond.dusk.clear.1', text: 'Last light, from the ridge.' },
  { by: 'moira', hoursAgo: 29.9, sharesWalk: true },
  { by: 'rowan', hoursAgo: 27, text: 'That is unfair. I was at a desk.' },
  { by: 'moira', hoursAgo: 5, file: CURLEW },
  { by: 'moira', hoursAgo: 4.9, text: 'Heard this at the car park. Spring!' },
];

const WITH_HAZEL: Line[] = [
  {
    by: 'admin',
    hoursAgo: 3,
    text: 'Hello Rowan, may we use your camp above Haystacks for the front page? With your name, of course.',
  },
];

const groupLines = (): Line[] => [
  { by: 'declan', hoursAgo: 26, text: 'Cottage is booked. Two rooms, one stove, no signal.' },
  { by: 'sian', hoursAgo: 25.5, photo: 'slieve-donard.dawn.clear.2' },
  { by: 'rowan', hoursAgo: 25, text: 'No signal is the best part. I will save the map for all of us.' },
  { by: 'sian', hoursAgo: 1.5, text: 'Train gets in at 19:40 on Friday. Can somebody fetch me?' },
  {
    by: 'declan',
    hoursAgo: 1.2,
    text: 'The way over the tops, for Saturday.',
    file: routeFile({ name: 'mourne-wall.gpx', over: ['Slieve Donard'] }),
  },
];

const CHATS_OF = `SELECT conversation_id AS id FROM conversation_members WHERE user_id = ?`;

/** The conversation that both users are members of. */
const chatWith = (database: Database, one: number, other: number, isGroup: boolean) =>
  database.first<{ id: number }>(
    `SELECT id FROM conversations WHERE is_group = ? AND id IN (${CHATS_OF}) AND id IN (${CHATS_OF})`,
    isGroup ? 1 : 0,
    one,
    other,
  )?.id;

function addLines(database: Database, conversationId: number, ids: Record<Walker, number>, lines: Line[]) {
  for (const { by, hoursAgo, text = null, photo, sharesWalk, file } of lines) {
    const walk = sharesWalk
      ? database.first<{ id: number }>(
          'SELECT id FROM activities WHERE user_id = ? AND NOT is_private',
          ids[by],
        )
      : undefined;
    database.insert('messages', {
      conversation_id: conversationId,
      sender_id: ids[by],
      content: text,
      media_url: file
        ? storeUpload(database, ids[by], file)
        : photo
          ? `/practice/pictures/${photo}.jpg`
          : null,
      media_type: file?.kind ?? (photo ? 'image' : null),
      activity_id: walk?.id ?? null,
      created_at: timeAgo(hoursAgo),
    });
  }
}

export function addMessages(database: Database) {
  const ids = walkerIds(database);
  // Makes the messages of `addBasics` older than the ones that are added below.
  database.run('UPDATE messages SET created_at = ? WHERE created_at > ?', timeAgo(48), timeAgo(48));
  const moira = chatWith(database, ids.rowan, ids.moira, false);
  const group = chatWith(database, ids.rowan, ids.declan, true);
  if (moira) addLines(database, moira, ids, WITH_MOIRA);
  if (group) addLines(database, group, ids, groupLines());

  const request = database.insert('conversations', {
    status: 'request',
    created_by: ids.admin,
    created_at: timeAgo(3),
  });
  for (const user_id of [ids.admin, ids.rowan]) {
    database.insert('conversation_members', { conversation_id: request, user_id });
  }
  addLines(database, request, ids, WITH_HAZEL);
}
