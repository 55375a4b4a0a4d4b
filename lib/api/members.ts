import { boundedObjectArray, DEFAULT_LIST_BOUND, readId, readText } from './read';
import { flag, type Read, recordReader, trimmed, written } from './record';

/** A person as every list of people shows them. */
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

/** The bound counts the entries read, also those without an id, which are dropped. */
export const normaliseMemberList = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND): MemberSummary[] =>
  boundedObjectArray(value, bound).flatMap((entry) => readMember(entry) ?? []);

/** Without those whose name isn't known: nobody could tell whom they invite. */
export const normaliseNamedMembers = (value: unknown, bound?: unknown): MemberSummary[] =>
  normaliseMemberList(boundedObjectArray(value, bound).filter(({ name }) => readText(name, 1)));
