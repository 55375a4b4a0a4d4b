import buttermere from '@/assets/images/buttermere.jpg';
import carrauntoohil from '@/assets/images/Carrauntoohilbackground.jpg';
import dartmoorExmoor from '@/assets/images/dartmoor-exmoor.jpg';
import derwentEdge from '@/assets/images/derwent-edge.jpg';
import isleOfMan from '@/assets/images/IsleofMan.jpg';
import mountSnowdon from '@/assets/images/mount-snowdon.jpg';
import northernIreland from '@/assets/images/northern-ireland.jpg';
import northPennines from '@/assets/images/northpennines.jpeg';
import northumberland from '@/assets/images/northumberland.jpg';
import scotland from '@/assets/images/scotland.jpg';
import yorkshire from '@/assets/images/yorkshire-dales-moors.jpg';
import { REGION_GROUPS, type RegionGroup } from '@/lib/hills/walkingRegions';

const REGION_GUIDE_HERO_IMAGES = new Map<string, number>([
  ['lake-district', buttermere],
  ['scotland', scotland],
  ['wales', mountSnowdon],
  ['peak-district', derwentEdge],
  ['yorkshire-dales-and-moors', yorkshire],
  ['dartmoor-and-exmoor', dartmoorExmoor],
  ['northumberland', northumberland],
  ['northern-ireland', northernIreland],
  ['north-pennines', northPennines],
  ['isle-of-man', isleOfMan],
  ['republic-of-ireland', carrauntoohil],
]);

const REGION_GROUP_HERO_IMAGES: Record<RegionGroup['id'], number> = {
  england: buttermere,
  scotland,
  wales: mountSnowdon,
  ireland: carrauntoohil,
};

/** A picture that is part of the app: the region's own, or else its country's. */
export function regionPicture(slug: string): number | null {
  const country = REGION_GROUPS.find(({ regions }) => regions.some((region) => region.slug === slug));
  return REGION_GUIDE_HERO_IMAGES.get(slug) ?? (country ? REGION_GROUP_HERO_IMAGES[country.id] : null);
}
