import { asText, boundedObjectArray, DEFAULT_LIST_BOUND, readId, readText } from './read';

/** A person as every list of people shows them. */
export interface MemberSummary {
  id: string;
  name: string;
  username: string;
  image: string | null;
  location: string | null;
  isAdmin: boolean;
  isCreator: boolean;
}

/** The bound counts the entries read, also those without an id, which are dropped. */
export function normaliseMemberList(value: unknown, bound: unknown = DEFAULT_LIST_BOUND): MemberSummary[] {
  return boundedObjectArray(value, bound).flatMap((entry) => {
    const id = readId(entry.id);
    if (id === null) return [];
    return {
      id,
      name: readText(entry.name, 500) ?? 'Walker',
      username: readText(entry.username, 300) ?? '',
      image: asText(entry.image, 4096),
      location: asText(entry.location, 500),
      isAdmin: entry.isAdmin === true,
      isCreator: entry.isCreator === true,
    };
  });
}
