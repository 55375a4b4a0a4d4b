import { normaliseMemberList } from '@/lib/api/members';

/** Reads at most `max` people. Leaves out those whose ids are not safe in a URL. */
export const readPeople = (value: unknown, max: number) =>
  normaliseMemberList(value, max).filter(({ id }) => /^[\w-]{1,128}$/.test(id));
