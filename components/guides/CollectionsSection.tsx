import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { apiErrorMessage } from '@/lib/api/client';
import {
  type GuideCollection,
  type GuideSummary,
  guideCount,
  matchesSearch,
} from '@/lib/guides/indexRecords';
import { countWithNoun } from '@/lib/ui/format';
import type { useLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { navigation } from '@/platform/navigation';
import { GuideCard } from './GuideCard';
import { NoGuides } from './NoGuides';
import { PagedTopicArticles, TopicArticles } from './TopicArticles';

const STEP = 12;

interface Props {
  summary: ReturnType<typeof useLoad<GuideSummary>>;
  topic: string | null;
  search: string;
  setSearch: (text: string) => void;
}

/** The service's own guides: collections, or the articles of one topic. */
export function CollectionsSection({ summary, topic, search, setSearch }: Props) {
  const { value, error, reload } = summary;
  return (
    <>
      <SearchField
        label={topic ? `Search ${topic} guides` : 'Search guide collections'}
        placeholder={topic ? `Search ${topic}…` : 'Search collections…'}
        text={search}
        onChangeText={setSearch}
      />
      {!value && error !== undefined && (
        <LoadFailureState
          compact
          message={apiErrorMessage(error, 'Guides could not be loaded.')}
          onRetry={reload}
          retrySpoken="Try loading guides again"
        />
      )}
      {!value && !error && <Spinner fills />}
      {value && !topic && <Collections collections={value.collections} search={search} />}
      {value && topic && value.articles && (
        <TopicArticles key={topic} topic={topic} search={search} articles={value.articles} />
      )}
      {value && topic && !value.articles && <PagedTopicArticles key={topic} topic={topic} search={search} />}
    </>
  );
}

function Collections({ collections, search }: { collections: GuideCollection[]; search: string }) {
  const matching = collections.filter(({ title, description }) => matchesSearch(search, title, description));
  const { count, more } = useShowMore(STEP, search);
  if (matching.length === 0) {
    return <NoGuides text={search ? 'No collections match your search.' : 'No guides available yet.'} />;
  }
  return (
    <>
      {matching.slice(0, count).map((collection) => (
        <CollectionCard key={collection.slug} collection={collection} />
      ))}
      {matching.length > count && (
        <Button
          kind="outline"
          label="Show more collections"
          spoken="Show more guide collections"
          onPress={more}
        />
      )}
    </>
  );
}

function CollectionCard({ collection }: { collection: GuideCollection }) {
  const { slug, title, description, imageUrl } = collection;
  const guides = guideCount(collection);
  return (
    <GuideCard
      image={imageUrl}
      imageLabel={`${title} guide collection`}
      title={title}
      text={description}
      lines={1}
      badge={guides > 0 ? countWithNoun(guides, 'guide') : undefined}
      footer="View Collection  →"
      spoken={`Open ${title} collection`}
      hint={description ?? 'Shows the guides in this collection'}
      onPress={() => navigation.push(`/guides/${encodeURIComponent(slug)}`)}
    />
  );
}
