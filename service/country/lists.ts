export interface Measures {
  country: string;
  region: string;
  metres: number;
  prominence: number;
  /** Lists whose hills were chosen by a person instead of by height, such as "wainwright". */
  chosen: string[];
}

const FEET_3000_M = 914.4;
const FEET_2500_M = 762;
const FEET_2000_M = 609.6;
const FEET_1000_M = 304.8;
const FEET_500_M = 152.4;

const isScottish = ({ country }: Measures) => country === 'Scotland';
const isIrish = ({ country }: Measures) => country === 'Ireland' || country === 'Northern Ireland';
const isEnglishOrWelsh = ({ country }: Measures) => country === 'England' || country === 'Wales';
const isLowland = ({ region }: Measures) => region === 'southern-uplands' || region === 'central-scotland';
const isBetween = (from: number, value: number, below: number) => value >= from && value < below;
const chose =
  (list: string) =>
  ({ chosen }: Measures) =>
    chosen.includes(list);
const isLakelandTop = (hill: Measures) => hill.chosen.includes('wainwright') && hill.metres >= FEET_1000_M;

/** Every hill list: its flag in hill records, its name, and the rule for its hills. */
const LISTS: [flag: string, label: string, has: (hill: Measures) => boolean][] = [
  ['isWainwright', 'Wainwright', chose('wainwright')],
  ['isMunro', 'Munro', chose('munro')],
  [
    'isCorbett',
    'Corbett',
    (hill) =>
      isScottish(hill) && isBetween(FEET_2500_M, hill.metres, FEET_3000_M) && hill.prominence >= FEET_500_M,
  ],
  [
    'isGraham',
    'Graham',
    (hill) => isScottish(hill) && isBetween(600, hill.metres, FEET_2500_M) && hill.prominence >= 150,
  ],
  ['isMarilyn', 'Marilyn', (hill) => hill.prominence >= 150],
  ['isHewitt', 'Hewitt', (hill) => !isScottish(hill) && hill.metres >= FEET_2000_M && hill.prominence >= 30],
  ['isFellranger', 'Fellranger', isLakelandTop],
  ['isBirkett', 'Birkett', isLakelandTop],
  ['isSynge', 'Synge', isLakelandTop],
  [
    'isNuttall',
    'Nuttall',
    (hill) => isEnglishOrWelsh(hill) && hill.metres >= FEET_2000_M && hill.prominence >= 15,
  ],
  ['isDonald', 'Donald', chose('donald')],
  ['isDales30', 'Dales 30', chose('dales30')],
  ['isSimm', 'Simm', (hill) => hill.metres >= 600 && hill.prominence >= 30],
  [
    'isDewey',
    'Dewey',
    (hill) =>
      !isScottish(hill) &&
      !isIrish(hill) &&
      isBetween(500, hill.metres, FEET_2000_M) &&
      hill.prominence >= 30,
  ],
  ['isEthel', 'Ethel', chose('ethel')],
  ['isArderin', 'Arderin', (hill) => isIrish(hill) && hill.metres >= 500 && hill.prominence >= 30],
  ['isVandeleurLynam', 'Van-Lynam', (hill) => isIrish(hill) && hill.metres >= 600 && hill.prominence >= 15],
  [
    'isHighland5',
    'Highland 5',
    (hill) =>
      isScottish(hill) &&
      !isLowland(hill) &&
      isBetween(500, hill.metres, FEET_2000_M) &&
      hill.prominence >= 30,
  ],
  [
    'isDonaldDewey',
    'Donald Dewey',
    (hill) => isLowland(hill) && isBetween(500, hill.metres, FEET_2000_M) && hill.prominence >= 30,
  ],
  ['isDartmoor300', 'Dartmoor 300', chose('dartmoor300')],
  ['isHump', 'Hump', (hill) => hill.prominence >= 100],
  ['isMurdo', 'Murdo', (hill) => isScottish(hill) && hill.metres >= FEET_3000_M && hill.prominence >= 30],
  ['isDodd', 'Dodd', (hill) => !isIrish(hill) && isBetween(500, hill.metres, 600) && hill.prominence >= 30],
  ['isFurth', 'Furth', (hill) => !isScottish(hill) && hill.metres >= FEET_3000_M && hill.prominence >= 30],
  ['isManxMarilyn', 'Manx Marilyn', (hill) => hill.country === 'Isle of Man' && hill.prominence >= 150],
  ['isTrail100', 'Trail 100', chose('trail100')],
  ['isTump', 'Tump', (hill) => hill.prominence >= 30],
];

/** The lists that a hill is on, best known first. */
export const listsOf = (hill: Measures) =>
  LISTS.filter(([, , has]) => has(hill)).map(([flag, label]) => ({
    flag,
    label,
    token: flag.slice(2).toLowerCase(),
  }));
