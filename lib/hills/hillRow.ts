import { readDateText, readNonNegative, readText } from '@/lib/api/read';
import { count, idAsText, isTrue, type Read, recordReader, text, trimmedText } from '@/lib/api/record';
import { searchText } from './searchText';

/** A hill in a list, with the user's summits of it. */
export const readHillListFell = recordReader(
  {
    id: idAsText,
    name: trimmedText(500),
    /**
     * The name as searches compare it. They read it for every hill at each keystroke. It's part of the record, because
     * a copy with an extra member would be several times slower to read.
     */
    searchName: (_, { name }) => searchText(readText(name, 500) ?? ''),
    slug: trimmedText(500),
    metres: (value, { height }) => readNonNegative(value ?? height),
    area: text(500),
    parentRange: text(500),
    region: text(500),
    isBagged: isTrue,
    /** Logged by hand. */
    isManual: isTrue,
    baggedAt: readDateText,
    /** How often the user has summited it. 0 if the list doesn't say. */
    bagCount: count,
  },
  'id',
  'name',
);

export type HillListFell = Read<typeof readHillListFell>;

/** The slug of the hill's page. If it's missing, it's built from the name in the same way as the service does. */
export const hillSlug = ({ slug, name }: Pick<HillListFell, 'slug' | 'name'>): string =>
  slug || name.toLowerCase().replace(/[^a-z0-9]+/g, '-');

const withoutDistrict = (area: string) => area.replace(/^Lake District /, '');

/** Where a hill lies, in a few words, or "". */
export function hillPlace({ area, parentRange, region }: HillListFell): string {
  const [, part] = region?.split(': ') ?? [];
  return withoutDistrict(area || parentRange || part || region || '');
}

/** The area of its region that the hill is filtered by. */
export const hillArea = ({ area, parentRange, region }: HillListFell): string =>
  parentRange || withoutDistrict(area || region || '') || 'Other';
