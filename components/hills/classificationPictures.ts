import arderin from '@/assets/icons/arderin.png';
import birkett from '@/assets/icons/birkett.png';
import bridge from '@/assets/icons/bridge.png';
import bridget from '@/assets/icons/bridget.png';
import buxtonlewis from '@/assets/icons/buxtonlewis.png';
import clem from '@/assets/icons/clem.png';
import corbett from '@/assets/icons/corbett.png';
import corbetttop from '@/assets/icons/corbetttop.png';
import dales30 from '@/assets/icons/dales30.png';
import dartmoor300 from '@/assets/icons/dartmoor300.png';
import dewey from '@/assets/icons/dewey.png';
import dodd from '@/assets/icons/dodd.png';
import donald from '@/assets/icons/donald.png';
import donalddewey from '@/assets/icons/donalddewey.png';
import donaldtop from '@/assets/icons/donaldtop.png';
import ethel from '@/assets/icons/ethel.png';
import fellranger from '@/assets/icons/fellranger.png';
import furth from '@/assets/icons/furth.png';
import graham from '@/assets/icons/graham.png';
import grahamtop from '@/assets/icons/grahamtop.png';
import hewitt from '@/assets/icons/hewitt.png';
import highland5 from '@/assets/icons/highland5.png';
import hump from '@/assets/icons/hump.png';
import manxmarilyn from '@/assets/icons/manxmarilyn.png';
import marilyn from '@/assets/icons/marilyn.png';
import munro from '@/assets/icons/munro.png';
import munrotop from '@/assets/icons/munrotop.png';
import murdo from '@/assets/icons/murdo.png';
import nuttall from '@/assets/icons/nuttall.png';
import sib from '@/assets/icons/sib.png';
import simm from '@/assets/icons/simm.png';
import synge from '@/assets/icons/synge.png';
import trail100 from '@/assets/icons/trail100.png';
import tump from '@/assets/icons/tump.png';
import vandeleurlynam from '@/assets/icons/vandeleurlynam.png';
import wainwright from '@/assets/icons/wainwright.png';
import wainwrightoutlying from '@/assets/icons/wainwrightoutlying.png';
import { normalizeIconKey } from '@/lib/hills/classificationColours';
import { HILL_LISTS, otherNamesFor } from '@/lib/hills/hillLists';

const pictureOf = new Map(
  Object.entries({
    arderin,
    birkett,
    bridge,
    bridget,
    buxtonlewis,
    clem,
    corbett,
    corbetttop,
    dales30,
    dartmoor300,
    dewey,
    dodd,
    donald,
    donalddewey,
    donaldtop,
    ethel,
    fellranger,
    furth,
    graham,
    grahamtop,
    hewitt,
    highland5,
    hump,
    manxmarilyn,
    marilyn,
    munro,
    munrotop,
    murdo,
    nuttall,
    sib,
    simm,
    synge,
    trail100,
    tump,
    vandeleurlynam,
    wainwright,
    wainwrightoutlying,
  }),
);

/** The hill lists' pictures by icon key. */
export const CLASSIFICATION_ICON_SOURCES: ReadonlyMap<string, number> = new Map(
  [...HILL_LISTS.map((list) => [list.token, list] as const), ...otherNamesFor('P')].map(([name, list]) => [
    name,
    pictureOf.get(list.token)!,
  ]),
);

export const getClassificationIconSource = (text: string) =>
  CLASSIFICATION_ICON_SOURCES.get(normalizeIconKey(text));
