import { normaliseMemberList } from '@/lib/api/members';

/** People whose ids can stand in an address, of so many entries at most. */
export const readPeople = (value: unknown, most: number) =>
  normaliseMemberList(value, most).filter(({ id }) => /^[\w-]{1,128}$/.test(id));
