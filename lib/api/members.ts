import { boundedObjectArray, DEFAULT_LIST_BOUND, readId, readText } from './read';
import { flag, type Read, recordReader, trimmed, written } from './record';

/** Reads a person from a list of people. */
const readMember = recordReader(
  {
    id: (value) => readId(value),
    name: trimmed(500, 'Walker'),
    username: trimmed(300, ''),
    image: written(4096),
    location: written(500),
    isAdmin: flag,
    isCreator: flag,
  },
  'id',
);

export type MemberSummary = Read<typeof readMember>;

/** Reads at most `bound` entries. Those without an id are left out, but count. */
export const normaliseMemberList = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND): MemberSummary[] =>
  boundedObjectArray(value, bound).flatMap((entry) => readMember(entry) ?? []);

/** Leaves out people without a name: users couldn't tell whom they invite. */
export const normaliseNamedMembers = (value: unknown, bound?: unknown): MemberSummary[] =>
  normaliseMemberList(boundedObjectArray(value, bound).filter(({ name }) => readText(name, 1)));
