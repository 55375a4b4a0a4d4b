import {
  cutText,
  type JsonObject,
  readAmount,
  readCount,
  readDateText,
  readPositiveId,
  readText,
} from '@/lib/api/read';
import { searchText } from './searchText';

/** A hill in a list, with the user's summits of it. */
export interface HillListFell {
  /** The service's number, as lists name their records. */
  id: string;
  name: string;
  /** Searches read it at each letter that is typed. */
  searchName: string;
  slug: string | null;
  metres: number;
  area: string | null;
  parentRange: string | null;
  region: string | null;
  isBagged: boolean;
  /** Logged by hand. */
  isManual: boolean;
  baggedAt: string | null;
  /** How often it was summited; 0 when the list doesn't tell. */
  bagCount: number;
}

export function readHillListFell(value: JsonObject): HillListFell | null {
  const [id, name] = [readPositiveId(value.id), readText(value.name, 500)];
  if (!id || !name) return null;
  return {
    id: String(id),
    name,
    searchName: searchText(name),
    slug: readText(value.slug, 500),
    metres: readAmount(value.metres ?? value.height),
    area: cutText(value.area, 500),
    parentRange: cutText(value.parentRange, 500),
    region: cutText(value.region, 500),
    isBagged: value.isBagged === true,
    isManual: value.isManual === true,
    baggedAt: readDateText(value.baggedAt),
    bagCount: readCount(value.bagCount),
  };
}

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
