import type { Context } from 'hono';
import { migrate } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { COLLECTIONS } from './articles';
import { COMMUNITY_GUIDES } from './communityGuides';
import { hillCollection } from './hillCollection';
import { ROUTE_GUIDES } from './routeGuides';
import { registerSavedGuides } from './saved';
import { guideTables } from './tables';

const pictureOf = (name: string) => `/practice/pictures/${name}.jpg`;

const PAGE_SIZE = 12;

export function registerGuides(app: App, core: Core) {
  migrate(core.database, 'guides', guideTables);
  registerSavedGuides(app, core);

  const collections = () => [...COLLECTIONS, hillCollection(core.catalogue().hills)];
  const find = (context: Context) => {
    const collection = collections().find(({ slug }) => slug === context.req.param('category'));
    if (!collection) throw new Refusal(404, 'This guide could not be found.');
    return collection;
  };
  const cards = () =>
    collections().map(({ id, slug, title, description, picture, articles }) => ({
      id,
      slug,
      title,
      description,
      imageUrl: pictureOf(picture),
      _count: { pages: articles.length },
      totalCount: articles.length,
    }));
  /** The articles about topics, without those about single hills. */
  const topicArticles = COLLECTIONS.flatMap(({ slug: category, articles }) =>
    articles.map((article) => ({ category, ...article })),
  ).map(({ category, slug, title, excerpt, picture, topics, updatedAt }, at) => ({
    id: at + 1,
    slug,
    title,
    synopsis: excerpt,
    thumbnail: pictureOf(picture),
    thumbnailAlt: title,
    department: topics.join(', '),
    guidePath: `/guides/${category}`,
    publishedAt: updatedAt,
  }));

  app.get('/api/mobile/guides', (context) => {
    const { mode, topic = '', q = '', offset = '0', limit = String(PAGE_SIZE) } = context.req.query();
    if (mode !== 'articles') {
      const topics = [...new Set(topicArticles.flatMap(({ department }) => department.split(', ')))].sort();
      return context.json({ mode: 'summary', collections: cards(), topics, articles: [] });
    }
    const found = topicArticles.filter(
      ({ department, title, synopsis }) =>
        department.split(', ').includes(topic) &&
        `${title} ${synopsis}`.toLowerCase().includes(q.toLowerCase()),
    );
    const from = Math.max(0, Number(offset) || 0);
    const articles = found.slice(from, from + Math.min(100, Number(limit) || PAGE_SIZE));
    return context.json({ articles, total: found.length });
  });

  app.get('/api/info-hub/categories', (context) => context.json({ categories: cards() }));

  app.get('/api/info-hub/categories/:category', (context) => {
    const { title, description, picture, articles } = find(context);
    const pages = articles.map((article, at) => ({
      id: at + 1,
      slug: article.slug,
      title: article.title,
      excerpt: article.excerpt,
      coverImage: pictureOf(article.picture),
      createdAt: article.updatedAt,
    }));
    return context.json({ category: { title, description, imageUrl: pictureOf(picture) }, pages });
  });

  app.get('/api/mobile/guides/:category/:page', (context) => {
    const { slug: category, title: label, articles } = find(context);
    const article = articles.find(({ slug }) => slug === context.req.param('page'));
    if (!article) throw new Refusal(404, 'This guide could not be found.');
    const { slug, title, excerpt, picture, updatedAt, nodes } = article;
    return context.json({
      title,
      excerpt,
      coverImage: pictureOf(picture),
      category: label,
      updatedAt,
      canonicalPath: `/guides/${category}/${slug}`,
      nodes,
    });
  });

  // Always returns approved guides only, whatever the query asks for.
  app.get('/api/guides/submit', (context) => context.json({ submissions: COMMUNITY_GUIDES }));

  app.get('/api/mobile/guide-routes', (context) =>
    context.json({
      routes: ROUTE_GUIDES.map(({ slug, name, picture, accentColor, gradeColor, grade, region, stats }) => ({
        slug,
        name,
        heroImage: pictureOf(picture),
        accentColor,
        gradeColor,
        grade,
        region,
        distanceLabel: stats.Distance,
        ascentLabel: stats.Ascent,
      })),
    }),
  );

  app.get('/api/mobile/guide-routes/:slug', (context) => {
    const guide = ROUTE_GUIDES.find(({ slug }) => slug === context.req.param('slug'));
    if (!guide) throw new Refusal(404, 'This route guide could not be found.');
    const { picture, stats, waypoints, tips, ...rest } = guide;
    return context.json({
      ...rest,
      heroImage: pictureOf(picture),
      stats: Object.entries(stats).map(([label, value]) => ({ label, value })),
      waypoints: waypoints.map(([name, dist, notes]) => ({ name, dist, notes })),
      tips: tips.map(([title, body]) => ({ title, body })),
      quote: null,
      quoteAttr: null,
    });
  });
}
