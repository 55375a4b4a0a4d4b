import { useEffect, useState } from 'react';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { apiErrorMessage, apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import {
  boundedCount,
  collectionOf,
  type GuideTopicArticle,
  hasTopic,
  matchesSearch,
  normaliseTopicArticles,
} from '@/lib/guides/indexRecords';
import { withQuery } from '@/lib/navigation/params';
import { createPages } from '@/lib/ui/pages';
import { usePages } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { navigation } from '@/platform/navigation';
import { GuideCard } from './GuideCard';
import { NoGuides } from './NoGuides';

const STEP = 12;
const SEARCH_DEBOUNCE_MS = 250;

interface Props {
  topic: string;
  search: string;
}

/** The articles of a topic, picked from all the articles in the summary. */
export function TopicArticles({ topic, search, articles }: Props & { articles: GuideTopicArticle[] }) {
  const matching = articles.filter(
    (article) => hasTopic(article, topic) && matchesSearch(search, article.title, article.synopsis),
  );
  const { count, more } = useShowMore(STEP, search);
  return (
    <>
      <Articles topic={topic} search={search} articles={matching.slice(0, count)} />
      {matching.length > count && (
        <Button kind="outline" label="Show more guides" spoken={`Show more ${topic} guides`} onPress={more} />
      )}
    </>
  );
}

/** The articles of a topic, loaded from the service page by page. */
export function PagedTopicArticles({ topic, search }: Props) {
  const words = useDebounced(search.trim());
  const pages = useValueForKey(`${topic} ${words}`, () => createTopicPages(topic, words));
  const { items, nextPage, running, failed } = usePages(pages);
  const isAsking = running !== null || words !== search.trim();
  const failure = failed && (
    <LoadFailureState
      compact
      message={apiErrorMessage(failed.error, `${topic} guides could not be loaded.`)}
      onRetry={() => pages.run(items ? 'more' : 'pull')}
      retrySpoken="Try loading guides again"
    />
  );
  if (!items) return failure ?? <Spinner fills />;
  if (items.length === 0 && isAsking) return <Spinner fills />;
  return (
    <>
      <Articles topic={topic} search={search} articles={items} />
      {failure}
      {nextPage && !failed && (
        <Button
          kind="outline"
          label="Show more guides"
          spoken={`Show more ${topic} guides`}
          isBusy={isAsking}
          onPress={pages.loadMore}
        />
      )}
    </>
  );
}

const createTopicPages = (topic: string, search: string) =>
  createPages<GuideTopicArticle>({
    load: async (page, signal) => {
      const from = (page - 1) * STEP;
      const query = new URLSearchParams({
        mode: 'articles',
        topic,
        offset: String(from),
        limit: String(STEP),
        ...(search && { q: search }),
      });
      const reply = asObject(await apiJson(`/guides?${query}`, { signal, redirectOnUnauthorized: false }));
      const items = normaliseTopicArticles(reply.articles);
      const total = boundedCount(reply.total, items.length);
      return { items, nextPage: from + STEP < total ? page + 1 : null };
    },
  });

/** Debounces the text while the user is typing. */
function useDebounced(text: string) {
  const [quiet, setQuiet] = useState(text);
  useEffect(() => {
    const timer = setTimeout(setQuiet, SEARCH_DEBOUNCE_MS, text);
    return () => clearTimeout(timer);
  }, [text]);
  return quiet;
}

function Articles({ topic, search, articles }: Props & { articles: GuideTopicArticle[] }) {
  if (articles.length === 0) {
    const text = search ? `No ${topic} guides match that search.` : `No ${topic} guides are available yet.`;
    return <NoGuides text={text} />;
  }
  return articles.map((article) => <ArticleCard key={article.id} article={article} />);
}

function ArticleCard({ article }: { article: GuideTopicArticle }) {
  const { slug, title, synopsis, thumbnail, thumbnailAlt } = article;
  const categorySlug = collectionOf(article);
  return (
    <GuideCard
      image={thumbnail}
      imageLabel={thumbnailAlt ?? title}
      title={title}
      text={synopsis}
      footer="Read guide  →"
      spoken={`Open ${title}`}
      hint={synopsis ?? 'Opens this guide'}
      onPress={() =>
        categorySlug && navigation.push(withQuery('/guides/article', { categorySlug, pageSlug: slug }))
      }
    />
  );
}
