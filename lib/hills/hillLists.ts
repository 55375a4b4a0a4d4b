/**
 * The hill lists of Britain and Ireland that the app knows. Hill records, page URLs and icons use different names for
 * them. The letters after each further name say where it is accepted: T in hill records, R in page URLs, P for
 * pictures, C for accent colours.
 */
type Readers = 'TRPC' | 'TRP' | 'TPC' | 'RPC' | 'TR' | 'RP' | 'PC' | 'T' | 'P';

const list = <Flag extends string>(
  flag: Flag,
  label: string,
  color: string,
  slug: string,
  otherNames: Record<string, Readers> = {},
) => ({ flag, token: flag.slice(2).toLowerCase(), label, color, slug, otherNames });

export const HILL_LISTS = [
  list('isWainwright', 'Wainwright', '#cc7c2e', 'wainwright', { wainwrights: 'TRP' }),
  list('isWainwrightOutlying', 'Outlying', '#bb5c37', 'outlying', {
    outlying: 'TPC',
    outlyingfell: 'TR',
    outlyingfells: 'TRP',
    wainwrightoutlyings: 'TR',
    wainwrightoutlyingfells: 'P',
  }),
  list('isMunro', 'Munro', '#cd5d59', 'munro', { munros: 'TRPC' }),
  list('isMunroTop', 'Munro Top', '#b86b58', 'munro-top', { munrotops: 'TRPC' }),
  list('isCorbett', 'Corbett', '#ecca56', 'corbett', { corbetts: 'TRPC' }),
  list('isCorbettTop', 'Corbett Top', '#438c50', 'corbett-top', { corbetttops: 'TRPC' }),
  list('isGraham', 'Graham', '#6d41dc', 'graham', { grahams: 'TRPC' }),
  list('isGrahamTop', 'Graham Top', '#574166', 'graham-top', { grahamtops: 'TRPC' }),
  list('isMarilyn', 'Marilyn', '#bf434f', 'marilyn', { marilyns: 'TRPC' }),
  list('isHewitt', 'Hewitt', '#84cea1', 'hewitt', { hewitts: 'TRPC', welsh3000: 'P', welsh3000s: 'P' }),
  list('isFellranger', 'Fellranger', '#6466e1', 'fellranger', { fellrangers: 'TRPC' }),
  list('isBirkett', 'Birkett', '#78b8ee', 'birkett', { birketts: 'RPC' }),
  list('isSynge', 'Synge', '#ca5e95', 'synge', { synges: 'TRPC' }),
  list('isNuttall', 'Nuttall', '#629f5c', 'nuttall', { nuttalls: 'TRPC' }),
  list('isDonald', 'Donald', '#3c6698', 'donald', { donalds: 'RPC' }),
  list('isDonaldTop', 'Donald Top', '#9fbfdf', 'donald-top', { donaldtops: 'TRPC' }),
  list('isDonaldDewey', 'Donald Dewey', '#9de5d4', 'donald-dewey', { donalddeweys: 'RP' }),
  list('isSimm', 'Simm', '#9e8dec', 'simm', { simms: 'TRPC' }),
  list('isDewey', 'Dewey', '#83cfbf', 'dewey', { deweys: 'TRPC' }),
  list('isHump', 'Hump', '#db8146', 'hump', { humps: 'TRPC' }),
  list('isTump', 'Tump', '#45736e', 'tump', { tumps: 'RPC' }),
  list('isDodd', 'Dodd', '#579893', 'dodd', { dodds: 'RPC' }),
  list('isBridget', 'Bridget', '#568dab', 'bridget', { bridgets: 'TRPC' }),
  list('isDales30', 'Dales 30', '#9fc958', 'dales30', { dales: 'T', dales30s: 'TR', thedales30: 'P' }),
  list('isMurdo', 'Murdo', '#d05965', 'murdo', { murdos: 'TPC' }),
  list('isClem', 'Clem', '#90d991', 'clem', { clems: 'PC' }),
  list('isEthel', 'Ethel', '#ce83ec', 'ethel', { ethels: 'TPC' }),
  list('isArderin', 'Arderin', '#00a35c', 'arderin', { arderins: 'TRPC' }),
  list('isVandeleurLynam', 'Van-Lynam', '#558a67', 'vandeleur-lynam', { vandeleurlynams: 'TRP' }),
  list('isSIB', 'SIB', '#bfb6f3', 'sib', { sibs: 'PC' }),
  list('isHighland5', 'Highland 5', '#99a2b4', 'highland-5', {
    highland5s: 'PC',
    highlandfive: 'RP',
    highlandfives: 'TR',
  }),
  list('isDartmoor300', 'Dartmoor 300', '#be8861', 'dartmoor-300', { dartmoor300s: 'P' }),
  list('isFurth', 'Furth', '#7bb47b', 'furth', { furths: 'PC' }),
  list('isBridge', 'Bridge', '#81cee8', 'bridge', { bridges: 'TRPC' }),
  list('isBuxtonLewis', 'Buxton & Lewis', '#44549c', 'buxton-lewis', { buxtonandlewis: 'TR' }),
  list('isManxMarilyn', 'Manx Marilyn', '#9b665a', 'manx-marilyn', { manxmarilyns: 'RPC' }),
  list('isTrail100', 'Trail 100', '#3a8467', 'trail-100'),
];

export type HillList = (typeof HILL_LISTS)[number];
export type FellClassificationFlag = HillList['flag'];

/** All further names that are accepted in one of these places, each with its list. */
export const otherNamesFor = (reader: 'T' | 'R' | 'P' | 'C') =>
  HILL_LISTS.flatMap((hillList) =>
    Object.entries(hillList.otherNames)
      .filter(([, readers]) => readers.includes(reader))
      .map(([name]) => [name, hillList] as const),
  );
