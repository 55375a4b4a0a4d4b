export interface MountainWeatherSource {
  provider: string;
  href: string;
  description: string;
}

export interface MountainWeatherOutlook {
  regionName: string;
  sources: MountainWeatherSource[];
}

const metOffice = (slug: string): MountainWeatherSource => ({
  provider: 'Met Office Mountain Weather',
  href: `https://www.metoffice.gov.uk/weather/specialist-forecasts/mountain/${slug}`,
  description: 'Official summit wind, freezing level, hill cloud, visibility and hazards.',
});

const mwis = (path: string): MountainWeatherSource => ({
  provider: 'MWIS',
  href: `https://www.mwis.org.uk/forecasts/${path}`,
  description: 'Specialist, forecaster-written guidance for walkers on high ground.',
});

const MET_EIREANN: MountainWeatherSource = {
  provider: 'Met Éireann',
  href: 'https://www.met.ie/forecasts/mountains-forecast',
  description: 'The official Mountains Forecast for the Republic of Ireland.',
};

type Box = [south: number, north: number, west: number, east: number];

type MountainWeatherRegion = [name: string, box: Box, ...sources: MountainWeatherSource[]];

/** The boxes overlap. The first one that contains a place counts. */
const REGIONS: MountainWeatherRegion[] = [
  ['Mourne Mountains', [54.05, 54.32, -6.35, -5.85], metOffice('mourne-mountains')],
  [
    'Lake District',
    [54.15, 54.8, -3.65, -2.65],
    metOffice('lake-district'),
    mwis('english-and-welsh/lake-district'),
  ],
  [
    'Yorkshire Dales and North Pennines',
    [53.85, 55.1, -2.75, -1.55],
    mwis('english-and-welsh/yorkshire-dales-and-north-pennines'),
  ],
  [
    'Peak District',
    [52.8, 53.65, -2.2, -1.35],
    metOffice('peak-district'),
    mwis('english-and-welsh/peak-district'),
  ],
  [
    'Eryri / Snowdonia',
    [52.75, 53.35, -4.65, -3.35],
    metOffice('snowdonia'),
    mwis('english-and-welsh/snowdonia-national-park'),
  ],
  [
    'Bannau Brycheiniog / Brecon Beacons',
    [51.65, 52.15, -3.95, -2.65],
    metOffice('brecon-beacons'),
    mwis('english-and-welsh/brecon-beacons'),
  ],
  [
    'Northwest Highlands',
    [57.3, 59, -7, -4.15],
    metOffice('northwest-highlands'),
    mwis('scottish/the-northwest-highlands'),
  ],
  [
    'Cairngorms and North Grampian',
    [56.8, 57.75, -4.25, -2.65],
    metOffice('north-grampian'),
    mwis('scottish/cairngorms-np-and-monadhliath'),
  ],
  [
    'West and Southwest Highlands',
    [55.45, 57.35, -6.7, -3.75],
    metOffice('southwest-highlands'),
    mwis('scottish/west-highlands'),
  ],
  [
    'South Grampian and Southeast Highlands',
    [55.7, 57.35, -3.75, -2.2],
    metOffice('south-grampian-and-southeast-highlands'),
    mwis('scottish/southeastern-highlands'),
  ],
  ['Southern Uplands', [54.6, 55.85, -5.25, -2.2], mwis('scottish/southern-uplands')],
  ['Republic of Ireland', [51.3, 54.15, -10.8, -5.85], MET_EIREANN],
  ['Republic of Ireland', [54.15, 55.5, -10.8, -6.55], MET_EIREANN],
];

/** The official mountain forecasts for the area around a place. Null if there are none. */
export function getMountainWeatherOutlook(lat: number, lng: number): MountainWeatherOutlook | null {
  const found = REGIONS.find(
    ([, [south, north, west, east]]) => lat >= south && lat <= north && lng >= west && lng <= east,
  );
  if (!found) return null;
  const [regionName, , ...sources] = found;
  return { regionName, sources };
}
