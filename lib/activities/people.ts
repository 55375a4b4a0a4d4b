import { normaliseMemberList } from '@/lib/api/members';

/** Reads at most `most` people. Leaves out those whose ids are not safe in a URL. */
export const readPeople = (value: unknown, most: number) =>
  normaliseMemberList(value, most).filter(({ id }) => /^[\w-]{1,128}$/.test(id));
