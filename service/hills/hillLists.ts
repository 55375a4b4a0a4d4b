import { type App, type Core, Refusal } from '../core/http';
import { feetOf } from '../country/hillRecords';
import type { Hill } from '../country/hills';
import { plainText } from '../country/plainText';
import { type FilledList, findList, isOn, listsWithHills } from './lists';
import { areasOf, findRegion, hillsOfRegion } from './regions';
import { type SummitState, summitStates } from './summits';

const MAX_PAGE_SIZE = 100;
const byName = new Intl.Collator('en-GB').compare;

const hillRow = (hill: Hill, state: SummitState) => ({
  id: hill.id,
  name: hill.name,
  slug: hill.slug,
  metres: hill.metres,
  feet: feetOf(hill),
  area: hill.area,
  region: hill.regionName,
  parentRange: hill.range,
  ...state,
});

const countriesOf = ({ hills }: FilledList) => [...new Set(hills.map(({ country }) => country))];

/** Hill lists and walking regions, with the user's progress. */
export function registerHillLists(app: App, { database, allowVisitors, catalogue }: Core) {
  app.get('/api/mobile/classifications', allowVisitors, (context) => {
    const stateOf = summitStates(database, context.get('viewerId'));
    return context.json({
      classifications: listsWithHills(catalogue().hills).map((list) => ({
        id: list.id,
        slug: list.slug,
        title: list.title,
        description: list.description,
        isNational: list.isNational,
        rank: list.rank,
        countries: countriesOf(list),
        totalFells: list.hills.length,
        baggedFells: list.hills.filter(({ name }) => stateOf(name).isBagged).length,
      })),
    });
  });

  app.get('/api/mobile/classifications/:slug', allowVisitors, (context) => {
    const list = findList(context.req.param('slug'));
    if (!list) throw new Refusal(404, 'This hill list could not be found.');
    const { q = '', status, sort, order, page = '1', pageSize = '25' } = context.req.query();
    const size = Math.min(Number(pageSize) || 25, MAX_PAGE_SIZE);
    const first = (Math.max(1, Number(page) || 1) - 1) * size;

    const stateOf = summitStates(database, context.get('viewerId'));
    const hills = catalogue().hills.filter((hill) => isOn(hill, list));
    const heights = hills.map(({ metres }) => metres);
    const wanted = plainText(q.trim());
    const found = hills
      .map((hill) => hillRow(hill, stateOf(hill.name)))
      .filter(({ name, isBagged }) => {
        const isInState = !status || isBagged === (status === 'bagged');
        return isInState && plainText(name).includes(wanted);
      })
      .sort((a, b) => (sort === 'height' ? a.metres - b.metres : byName(a.name, b.name)));
    if (order === 'desc') found.reverse();
    return context.json({
      classification: {
        slug: list.slug,
        title: list.title,
        description: list.description,
        richDescription: list.article,
      },
      fells: found.slice(first, first + size),
      totalFells: found.length,
      overallTotalFells: hills.length,
      totalPages: Math.ceil(found.length / size),
      highestMetres: Math.max(...heights),
      lowestMetres: Math.min(...heights),
      baggedCount: hills.filter(({ name }) => stateOf(name).isBagged).length,
    });
  });

  const regionOf = (slug: string) => {
    const region = findRegion(slug);
    if (!region) throw new Refusal(404, 'This region could not be found.');
    const hills = hillsOfRegion(catalogue().hills, region);
    return { region, hills, areas: areasOf(hills, region) };
  };

  app.get('/api/mobile/regions/:slug', (context) => {
    const { region, hills, areas } = regionOf(context.req.param('slug'));
    const highest = hills.reduce((best, hill) => (hill.metres > best.metres ? hill : best));
    return context.json({
      region: {
        name: region.name,
        description: region.description,
        image: `/practice/pictures/${highest.slug}.clear.jpg`,
        fellCount: hills.length,
      },
      classifications: listsWithHills(hills).map((list) => ({
        slug: list.slug,
        title: list.title,
        description: list.description,
        count: list.hills.length,
      })),
      areas: areas.map((area) => ({ id: area.id, title: area.title, count: area.hills.length })),
    });
  });

  app.get('/api/mobile/regions/:slug/:category', allowVisitors, (context) => {
    const { region, hills, areas } = regionOf(context.req.param('slug'));
    const category = context.req.param('category');
    const list = findList(category);
    const area = areas.find(({ id }) => id === category);
    const chosen = list ? hills.filter((hill) => isOn(hill, list)) : category === 'all' ? hills : area?.hills;
    if (!chosen) throw new Refusal(404, 'These hills could not be found.');
    const stateOf = summitStates(database, context.get('viewerId'));
    return context.json({
      title: list?.title ?? area?.title ?? `All of ${region.name.replace(/^All /, '')}`,
      description: list?.description ?? (area ? `The hills of ${area.title}.` : region.description),
      fells: chosen.map((hill) => hillRow(hill, stateOf(hill.name))),
    });
  });
}
