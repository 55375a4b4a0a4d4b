import { readAmount, readDateText, readText } from '@/lib/api/read';
import { count, flag, listedId, type Read, recordReader, text, trimmed } from '@/lib/api/record';
import { searchText } from './searchText';

/** A hill in a list, with the user's summits of it. */
export const readHillListFell = recordReader(
  {
    id: listedId,
    name: trimmed(500),
    /** Searches read it at each letter that is typed. Copies with a member more would be read several times slower. */
    searchName: (_, { name }) => searchText(readText(name, 500) ?? ''),
    slug: trimmed(500),
    metres: (value, { height }) => readAmount(value ?? height),
    area: text(500),
    parentRange: text(500),
    region: text(500),
    isBagged: flag,
    /** Logged by hand. */
    isManual: flag,
    baggedAt: readDateText,
    /** How often it was summited; 0 when the list doesn't tell. */
    bagCount: count,
  },
  'id',
  'name',
);

export type HillListFell = Read<typeof readHillListFell>;

/** What names the hill's page. The service makes the slug of a name in the same way. */
export const hillSlug = ({ slug, name }: Pick<HillListFell, 'slug' | 'name'>): string =>
  slug || name.toLowerCase().replace(/[^a-z0-9]+/g, '-');

const withoutDistrict = (area: string) => area.replace(/^Lake District /, '');

/** Where a hill lies, in a few words, or "". */
export function hillPlace({ area, parentRange, region }: HillListFell): string {
  const [, part] = region?.split(': ') ?? [];
  return withoutDistrict(area || parentRange || part || region || '');
}

/** The part of its region that a hill is filtered by. */
export const hillArea = ({ area, parentRange, region }: HillListFell): string =>
  parentRange || withoutDistrict(area || region || '') || 'Other';
