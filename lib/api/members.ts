import { boundedObjectArray, DEFAULT_LIST_BOUND, readId, readText } from './read';
import { isTrue, type Read, rawText, recordReader, trimmedText } from './record';

/** Reads a person from a list of people. */
const readMember = recordReader(
  {
    id: (value) => readId(value),
    name: trimmedText(500, 'Walker'),
    username: trimmedText(300, ''),
    image: rawText(4096),
    location: rawText(500),
    isAdmin: isTrue,
    isCreator: isTrue,
  },
  'id',
);

export type MemberSummary = Read<typeof readMember>;

/** Reads at most `bound` entries. Those without an id are left out, but count. */
export const normaliseMemberList = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND): MemberSummary[] =>
  boundedObjectArray(value, bound).flatMap((entry) => readMember(entry) ?? []);

/** Leaves out people without a name: users couldn't tell whom they invite. */
export const normalisePersonResults = (value: unknown, bound?: unknown): MemberSummary[] =>
  normaliseMemberList(boundedObjectArray(value, bound).filter(({ name }) => readText(name, 1)));
