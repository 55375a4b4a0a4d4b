interface CardColours {
  text: string;
  fill: string;
  border: string;
}

const card = (text: string, fill: string, border = fill): CardColours => ({
  text,
  fill: `rgba(${fill},0.15)`,
  border: `rgba(${border},0.35)`,
});

const OTHER: CardColours = {
  text: '#94a3b8',
  fill: 'rgba(100,116,139,0.12)',
  border: 'rgba(148,163,184,0.2)',
};
const ALL: CardColours = { text: '#a7c39c', fill: 'rgba(93,122,82,0.12)', border: 'rgba(93,122,82,0.28)' };

/** The names that the service uses for a hill list, and the colours of its card. */
const CARDS: [ids: string, colours: CardColours][] = [
  ['wainwright', card('#fbbf24', '204,124,46')],
  ['outlying wainwright-outlying', card('#a7c39c', '180,83,9', '93,122,82')],
  ['munro munros', card('#f87171', '205,93,89')],
  ['corbett corbetts', card('#fb923c', '236,202,86')],
  ['graham grahams', card('#a0c878', '160,200,120')],
  ['donald donalds', card('#a855f7', '168,85,247')],
  ['hewitt hewitts', card('#2dd4bf', '20,184,166')],
  ['nuttall nuttalls', card('#818cf8', '99,102,241')],
  ['marilyn marilyns', card('#f472b6', '191,67,79')],
  ['birkett birketts', card('#78b8ee', '120,184,238')],
  ['fellranger fellrangers', card('#a78bfa', '139,92,246')],
  ['synge synges', card('#10b981', '16,185,129')],
  ['simm simms', card('#94a3b8', '148,163,184')],
  ['hump humps', card('#06b6d4', '6,182,212')],
  ['tump tumps', card('#94a3b8', '71,85,105')],
  ['dewey deweys', card('#f59e0b', '245,158,11')],
  ['dodd dodds', card('#7dd3fc', '125,211,252')],
  ['bridge bridges', card('#38bdf8', '56,189,248')],
  ['bridget bridgets', card('#fb923c', '251,146,60')],
  ['clem clems', card('#a3e635', '163,230,53')],
  ['sib sibs', card('#94a3b8', '100,116,139')],
  ['ethel ethels', card('#fbbf24', '251,191,36')],
  ['murdo murdos', card('#f87171', '248,113,113')],
  ['furth furths', card('#94a3b8', '148,163,184')],
  ['buxton-lewis', card('#a78bfa', '167,139,250')],
  ['trail-100', card('#fbbf24', '251,191,36')],
  ['dales30 dales-30', card('#e879f9', '232,121,249')],
  ['all all-fells', ALL],
];

const COLOURS_BY_ID = new Map(
  CARDS.flatMap(([ids, colours]) => ids.split(' ').map((id) => [id, colours] as const)),
);

/** The colours of a hill list's card on a region's page. They differ from those of the list's own page and icon. */
export const cardColours = (id: string): CardColours => COLOURS_BY_ID.get(id) ?? OTHER;
