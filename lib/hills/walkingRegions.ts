export interface WalkingRegion {
  slug: string;
  name: string;
  description: string;
  /** Hill lists or landmarks that it is known for. */
  chips: string[];
  color: string;
}

export interface RegionGroup {
  id: 'england' | 'scotland' | 'wales' | 'ireland';
  label: string;
  color: string;
  regions: WalkingRegion[];
}

const region = (
  slug: string,
  name: string,
  description: string,
  chips: string[],
  color: string,
): WalkingRegion => ({ slug, name, description, chips, color });

/** The walking regions of Britain and Ireland, country by country. */
export const REGION_GROUPS: readonly RegionGroup[] = [
  {
    id: 'england',
    label: 'England',
    color: '#cc7c2e',
    regions: [
      region(
        'england',
        'All England',
        'Search England as a whole or choose a walking region.',
        ['All hills', 'Classifications', 'Areas'],
        '#cc7c2e',
      ),
      region(
        'lake-district',
        'Lake District',
        'Scafell Pike, the Wainwrights and Lakeland fells.',
        ['Wainwrights', 'Birketts', 'Fellrangers'],
        '#22d3ee',
      ),
      region(
        'peak-district',
        'Peak District',
        'Gritstone edges and rolling limestone dales.',
        ['Hewitts', 'HuMPs', 'Marilyns'],
        '#fb923c',
      ),
      region(
        'yorkshire-dales-and-moors',
        'Yorkshire Dales & Moors',
        'Limestone dales, heather moors and deep valleys.',
        ['Dales 30', 'HuMPs', 'Marilyns'],
        '#fbbf24',
      ),
      region(
        'dartmoor-and-exmoor',
        'Dartmoor & Exmoor',
        'Granite tors, open moorland and dramatic coast.',
        ['Dartmoor 300s', 'HuMPs', 'Marilyns'],
        '#f87171',
      ),
      region(
        'northumberland',
        'Northumberland',
        'The Cheviots, border history and rugged coast.',
        ['Hewitts', 'Marilyns', 'HuMPs'],
        '#e2a86b',
      ),
      region(
        'north-pennines',
        'North Pennines',
        'Wild moors, sweeping valleys and Cross Fell.',
        ['Hewitts', 'HuMPs', 'Marilyns'],
        '#e879f9',
      ),
      region(
        'isle-of-man',
        'Isle of Man',
        'The island kingdom in the middle of the Irish Sea.',
        ['Manx Marilyns'],
        '#f97316',
      ),
    ],
  },
  {
    id: 'scotland',
    label: 'Scotland',
    color: '#a78bfa',
    regions: [
      region(
        'scotland',
        'All Scotland',
        'Search Scotland as a whole or choose a mountain area.',
        ['Munros', 'Corbetts', 'Grahams'],
        '#a78bfa',
      ),
      region(
        'lochaber',
        'Lochaber & Glen Coe',
        'Ben Nevis, Glen Coe and the Mamores.',
        ['Munros', 'Corbetts'],
        '#a78bfa',
      ),
      region(
        'nw-highlands',
        'North West Highlands',
        'Torridon, Assynt and the far north-west.',
        ['Munros', 'Corbetts'],
        '#a78bfa',
      ),
      region(
        'skye',
        'Isle of Skye',
        'The Black Cuillin and Skye’s dramatic hills.',
        ['Cuillin', 'Munros'],
        '#a78bfa',
      ),
      region(
        'cairngorms',
        'Cairngorms',
        'High plateau, ancient pinewoods and the Lairig Ghru.',
        ['National Park', 'Munros'],
        '#a78bfa',
      ),
      region(
        'loch-lomond',
        'Loch Lomond & The Trossachs',
        'Ben Lomond, The Cobbler and the bonnie banks.',
        ['National Park', 'Munros'],
        '#a78bfa',
      ),
      region(
        'east-highlands',
        'East Highlands',
        'Highland Perthshire, Angus glens and Royal Deeside.',
        ['Ben Lawers', 'Lochnagar'],
        '#a78bfa',
      ),
      region(
        'southern-uplands',
        'Southern Uplands',
        'The Merrick, Galloway Hills and the Borders.',
        ['Corbetts', 'Grahams'],
        '#a78bfa',
      ),
      region(
        'central-scotland',
        'Central Scotland',
        'The Ochils, Campsies, Pentlands and central belt.',
        ['Ochils', 'Pentlands'],
        '#a78bfa',
      ),
      region(
        'arran',
        'Isle of Arran',
        'Goatfell and the Sleeping Warrior ridge.',
        ['Corbetts', 'Grahams'],
        '#a78bfa',
      ),
      region(
        'mull',
        'Mull & the Small Isles',
        'Ben More, Mull, Rum, Eigg, Muck and Canna.',
        ['Ben More', 'Small Isles'],
        '#a78bfa',
      ),
      region(
        'outer-hebrides',
        'Outer Hebrides',
        'Clisham, the hills of Harris and Atlantic islands.',
        ['Grahams', 'Marilyns'],
        '#a78bfa',
      ),
      region(
        'southern-hebrides',
        'Argyll, Cowal & Southern Hebrides',
        'Mainland Argyll, Cowal, Jura and Islay.',
        ['Argyll', 'Paps of Jura'],
        '#a78bfa',
      ),
      region(
        'northern-isles',
        'Northern Isles',
        'Orkney and Shetland’s cliffs and island hills.',
        ['Orkney', 'Shetland'],
        '#a78bfa',
      ),
    ],
  },
  {
    id: 'wales',
    label: 'Wales',
    color: '#f87171',
    regions: [
      region(
        'wales',
        'All Wales',
        'Search Wales as a whole or choose a mountain area.',
        ['Hewitts', 'Nuttalls', 'Marilyns'],
        '#f87171',
      ),
      region(
        'snowdonia',
        'Eryri (Snowdonia)',
        'Yr Wyddfa, the Glyderau and the Carneddau.',
        ['National Park', 'Nuttalls'],
        '#f87171',
      ),
      region(
        'brecon-beacons',
        'Bannau Brycheiniog',
        'Pen y Fan and the Black Mountains.',
        ['National Park', 'Hewitts'],
        '#f87171',
      ),
      region(
        'central-wales',
        'Cambrian Mountains & Mid Wales',
        'Pumlumon, Elan Valley and remote uplands.',
        ['Pumlumon', 'Marilyns'],
        '#f87171',
      ),
      region(
        'south-west-wales',
        'South West Wales',
        'Western uplands, Preseli Hills and Atlantic coast.',
        ['Elenydd', 'Preseli Hills'],
        '#f87171',
      ),
      region(
        'pembrokeshire',
        'Pembrokeshire Coast',
        'Sea cliffs and the Preseli Hills.',
        ['National Park', 'Marilyns'],
        '#f87171',
      ),
      region(
        'clwydian-range',
        'Clwydian Range & Dee Valley',
        'Moel Famau, heather moors and the Dee Valley.',
        ['Offa’s Dyke', 'Moel Famau'],
        '#f87171',
      ),
    ],
  },
  {
    id: 'ireland',
    label: 'Ireland & Northern Ireland',
    color: '#4ade80',
    regions: [
      region(
        'northern-ireland',
        'Northern Ireland',
        'The Mournes, Sperrins and Antrim Hills.',
        ['Hewitts', 'Marilyns'],
        '#fb923c',
      ),
      region(
        'republic-of-ireland',
        'Republic of Ireland',
        'Search the Republic as a whole or choose a mountain area.',
        ['Arderins', 'Vandeleur-Lynams'],
        '#4ade80',
      ),
      region(
        'kerry',
        'Kerry & Killarney',
        'MacGillycuddy’s Reeks and Kerry’s peninsulas.',
        ['Carrauntoohil', 'The Reeks'],
        '#4ade80',
      ),
      region(
        'wicklow-midlands',
        'Wicklow Mountains & Midlands',
        'Wicklow, Slieve Bloom and the central lowlands.',
        ['Wicklow', 'Midlands'],
        '#4ade80',
      ),
      region(
        'connemara',
        'Connemara',
        'The Twelve Bens and Maumturks.',
        ['Twelve Bens', 'Maumturks'],
        '#4ade80',
      ),
      region(
        'donegal',
        'Donegal',
        'Errigal, Derryveagh and the Blue Stacks.',
        ['Errigal', 'Glenveagh'],
        '#4ade80',
      ),
      region(
        'connacht-mayo',
        'Mayo, Sligo & Wild Nephin',
        'Wild Nephin, Achill and the wider north-west.',
        ['Wild Nephin', 'Achill'],
        '#4ade80',
      ),
      region(
        'cork-beara',
        'Cork & Beara',
        'The Beara Peninsula and west Cork uplands.',
        ['Beara', 'Shehy Mountains'],
        '#4ade80',
      ),
      region(
        'munster-south-east',
        'Munster & South East',
        'The Galtees, Comeraghs and Knockmealdowns.',
        ['Galtees', 'Comeraghs'],
        '#4ade80',
      ),
    ],
  },
];

export const ALL_REGIONS: readonly WalkingRegion[] = REGION_GROUPS.flatMap(({ regions }) => regions);

const OTHER_ACCENT = '#5d7a52';

export const regionAccent = (slug: string): string =>
  ALL_REGIONS.find((each) => each.slug === slug)?.color ?? OTHER_ACCENT;

/** The regions whose name, description or chips contain the text. Countries without a match are left out. */
export function findRegions(text: string): readonly RegionGroup[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return REGION_GROUPS;
  return REGION_GROUPS.map((group) => ({
    ...group,
    regions: group.regions.filter(({ name, description, chips }) =>
      [name, description, ...chips].some((words) => words.toLowerCase().includes(wanted)),
    ),
  })).filter(({ regions }) => regions.length > 0);
}
