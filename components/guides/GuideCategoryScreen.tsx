import { useLocalSearchParams } from 'expo-router';
import BookOpen from 'lucide-react-native/icons/book-open';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { webApi } from '@/lib/api/address';
import { apiErrorMessage, apiJson } from '@/lib/api/client';
import {
  type GuideCategoryPageEntry,
  normaliseGuideCategoryPayload,
  searchPages,
} from '@/lib/guides/collection';
import { guideImageUri } from '@/lib/guides/images';
import { firstParam, withQuery } from '@/lib/navigation/params';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { navigation } from '@/platform/navigation';
import { CollectionRow } from './CollectionRow';
import { GuideHeader, GuideTopButtons } from './GuideHeader';
import { SaveGuideButton } from './SaveGuideButton';
import { useGuideBack } from './useGuideBack';

async function loadCollection(slug: string, signal: AbortSignal) {
  const path = webApi(`/info-hub/categories/${encodeURIComponent(slug)}`);
  const reply = slug ? await apiJson(path, { signal, redirectOnUnauthorized: false }) : null;
  const collection = normaliseGuideCategoryPayload(reply);
  if (!collection) throw new Error('Guide collection not found.');
  return collection;
}

export function GuideCategoryScreen() {
  const params = useLocalSearchParams();
  const [slug, from] = [firstParam(params.slug), firstParam(params.from)];
  const { value, error, reload } = useLoad(slug, (signal) => loadCollection(slug, signal));
  const back = useGuideBack({ from, label: 'Guides', fallbackRoute: '/guides' });
  const category = value?.category;
  const save = category && (
    <SaveGuideButton
      compact
      guidePath={`/guides/${slug}`}
      title={category.title}
      excerpt={category.description}
      image={category.imageUrl}
    />
  );

  const openArticle = (page: GuideCategoryPageEntry) =>
    navigation.push(
      withQuery('/guides/article', {
        categorySlug: slug,
        pageSlug: page.slug,
        from: 'guide-category',
        categoryFrom: from === 'saved-guides' ? from : '',
      }),
    );

  return (
    <FontScaleLimit value={1.5}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <GuideHeader
          picture={category || error ? guideImageUri(category?.imageUrl) : undefined}
          top={<GuideTopButtons back={back} save={save} />}
          badge="Guide Collection"
          title={category?.title ?? (error ? 'Collection' : 'Loading…')}
          text={category?.description}
          titleLines={2}
          textLines={3}
        >
          {value && <Text style={styles.count}>{countWithNoun(value.pages.length, 'article')}</Text>}
        </GuideHeader>
        <View style={styles.body}>
          {value && <Pages pages={value.pages} onOpen={openArticle} />}
          {!value && !error && <Spinner fills />}
          {error !== undefined && (
            <LoadFailureState
              message={apiErrorMessage(error, 'This guide collection could not be loaded.')}
              onRetry={reload}
              retrySpoken="Try loading this guide collection again"
            />
          )}
        </View>
      </ScrollView>
    </FontScaleLimit>
  );
}

interface PagesProps {
  pages: GuideCategoryPageEntry[];
  onOpen: (page: GuideCategoryPageEntry) => void;
}

function Pages({ pages, onOpen }: PagesProps) {
  const [search, setSearch] = useState('');
  const matching = searchPages(pages, search);
  const { count, more } = useShowMore(30, search);
  const left = matching.length - count;
  return (
    <>
      <SearchField
        label="Search articles"
        placeholder="Search articles…"
        clearLabel="Clear article search"
        text={search}
        onChangeText={setSearch}
      />
      {matching.length === 0 && (
        <EmptyState
          Icon={BookOpen}
          title={search ? 'No articles match your search' : 'No articles yet'}
          text={search ? 'Try a different keyword' : 'Check back soon — more content is being added'}
        />
      )}
      {matching.slice(0, count).map(({ number, page }) => (
        <CollectionRow key={number} number={number} page={page} onPress={() => onOpen(page)} />
      ))}
      {left > 0 && (
        <Button
          kind="outline"
          label="Show more articles"
          spoken={`Show more articles. ${left} remaining`}
          onPress={more}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: 40 },
  count: { color: colours.muted, fontSize: 14, fontWeight: '600' },
  body: { flexGrow: 1, gap: 12, paddingHorizontal: 16 },
});
