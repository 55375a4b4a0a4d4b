import { expect, test } from 'vitest';
import { normaliseGuideCategoryPayload, searchPages } from './collection';
import { guideImageUri, sanitizeImageUri } from './images';
import {
  collectionOf,
  guideCount,
  hasTopic,
  normaliseGuideCollections,
  normaliseTopicArticles,
  readCategories,
  readGuideSummary,
} from './indexRecords';
import { normaliseRouteGuide } from './routeGuide';
import { normaliseSavedGuides } from './savedGuides';

test('collections count their guides, and entries without a name are no collections', () => {
  const [skills, ...others] = normaliseGuideCollections([
    { slug: 'skills', title: ' Skills ', _count: { pages: 0 }, totalCount: '7' },
    { slug: 'nameless' },
    'text',
  ]);
  expect(skills).toMatchObject({ title: 'Skills', imageUrl: null });
  expect(guideCount(skills!)).toBe(7);
  expect(others).toEqual([]);
  expect(readCategories([{ slug: 'a', title: 'A' }]).collections).toHaveLength(1);
});

test('an article knows its topics and its collection', () => {
  const entry = {
    id: 3,
    slug: 'axe',
    title: 'Axe',
    guidePath: 'GUIDES/winter-skills/',
    department: 'Safety, Winter',
  };
  const [article] = normaliseTopicArticles([entry, { ...entry, id: 0 }]);
  expect(collectionOf(article!)).toBe('winter-skills');
  expect([hasTopic(article!, 'winter'), hasTopic(article!, 'Win')]).toEqual([true, false]);
  expect(collectionOf({ ...article!, guidePath: '/guides/' })).toBe('');
  expect(readGuideSummary({ mode: 'summary', articles: [entry] }).articles).toBeNull();
});

test('a collection keeps the numbers of its articles while it is searched', () => {
  const pages = ['Ridge one', 'Valley', 'The ridge'].map((title, id) => ({ id, slug: `s${id}`, title }));
  const page = normaliseGuideCategoryPayload({
    category: { title: 'Walks' },
    pages: [{ slug: ' ' }, ...pages],
  })!;
  expect(searchPages(page.pages, 'RIDGE').map(({ number }) => number)).toEqual([1, 3]);
  expect(searchPages(page.pages, ' ridge')).toHaveLength(1);
  expect(searchPages(page.pages, '  ')).toHaveLength(3);
  expect(normaliseGuideCategoryPayload({ category: [] })).toBeNull();
});

test('a route guide drops what can’t be shown', () => {
  const guide = normaliseRouteGuide({
    name: 'Striding Edge',
    accentColor: '#FB923C',
    gradeColor: 'red',
    stats: [{ label: 'Distance', value: 12 }, ...Array(150).fill({ label: 'Time', value: '5 h' })],
    waypoints: [{ name: 'Glenridding' }, { notes: 'nowhere' }],
  })!;
  expect(guide).toMatchObject({ accentColor: '#FB923C', gradeColor: null, grade: 'Route guide' });
  expect(guide.stats).toHaveLength(99);
  expect(guide.waypoints).toEqual([{ name: 'Glenridding', dist: '', notes: '' }]);
  expect(normaliseRouteGuide({ name: ' ' })).toBeNull();
});

test('invalid entries count towards the limit of saved guides', () => {
  const guide = { id: '', guidePath: '/guides/a', title: 'A', guideType: 'article', savedAt: 'soon' };
  expect(normaliseSavedGuides([null, guide, { ...guide, id: true }, guide], 3)).toEqual([
    {
      id: '',
      guidePath: '/guides/a',
      title: 'A',
      excerpt: null,
      image: null,
      guideType: 'article',
      savedAt: null,
    },
  ]);
  expect(normaliseSavedGuides([guide], 0)).toEqual([]);
});

test.each([
  ['public/img/a.jpg', '/img/a.jpg', '/img/a.jpg'],
  ['img\\a.jpg', '/img/a.jpg', '/img/a.jpg'],
  ['http://plain.example/a.jpg', 'http://plain.example/a.jpg', null],
  ['', null, null],
])('the picture %s', (path, shown, safe) => {
  const address = (uri: string | null) => uri?.replace('https://scarrowden.example', '') ?? null;
  expect(address(guideImageUri(path))).toBe(shown);
  expect(address(sanitizeImageUri(path))).toBe(safe);
});
