import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from '@/lib/hills/classificationColours';
import { normalizeClassificationRouteSlug } from '@/lib/hills/classificationSlugs';
import { ALL_BY_NAME, type ClassificationHeader, createHillPages } from '@/lib/hills/hillList';
import type { HillListFell } from '@/lib/hills/hillRow';
import { hillPathFromList } from '@/lib/hills/listOrigin';
import { useSummitToggle } from '@/lib/hills/useSummitToggle';
import { firstParam, withQuery } from '@/lib/navigation/params';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { usePages } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { AboutList } from './AboutList';
import { BackPill } from './BackPill';
import { FellRow } from './FellRow';
import { HillListCard } from './HillListCard';
import { HillListControls } from './HillListControls';
import { PictureHeader } from './PictureHeader';

/** Rows shown at first, and added by each press of "Show more hills". */
const ROWS_AT_ONCE = 100;

/** The screen that the back button opens when the history is empty. */
function originOf(param: (name: string) => string): string {
  switch (param('from')) {
    case 'hills':
      return withQuery('/account/hills', { from: param('hillsFrom') === 'profile' ? 'profile' : 'mytrails' });
    case 'fells':
      return '/fells';
    case 'guide': {
      const [categorySlug, pageSlug] = [param('categorySlug'), param('pageSlug')];
      return categorySlug && pageSlug ? withQuery('/guides/article', { categorySlug, pageSlug }) : '/explore';
    }
    case 'fell':
      return param('fellSlug') ? `/fell/${encodeURIComponent(param('fellSlug'))}` : '/explore';
    default:
      return '/explore';
  }
}

export function ClassificationDetailScreen() {
  const params = useLocalSearchParams();
  const param = (name: string) => firstParam(params[name]);
  const slug = normalizeClassificationRouteSlug(params.slug);
  const backLabel = param('backLabel') || 'All Classifications';
  return (
    <>
      <PictureHeader>
        <BackPill
          label={backLabel}
          spoken={`Back to ${backLabel}`}
          onPress={() => navigation.back(originOf(param))}
        />
      </PictureHeader>
      <HillList
        key={slug}
        slug={slug}
        onOpen={(hill) => navigation.push(hillPathFromList(hill, slug, param))}
      />
    </>
  );
}

function HillList({ slug, onOpen }: { slug: string; onOpen: (hill: HillListFell) => void }) {
  const [query, setQuery] = useState(ALL_BY_NAME);
  const [header, setHeader] = useState<ClassificationHeader | null>(null);
  const pages = useValueForKey(JSON.stringify(query), () => createHillPages(slug, query, setHeader));
  const { items: known, nextPage, running, failed } = usePages(pages);
  const items = known ?? [];
  const shown = useShowMore(ROWS_AT_ONCE, pages);
  const summits = useSummitToggle((change) =>
    setHeader((before) => before && { ...before, bagged: Math.max(0, before.bagged + change) }),
  );
  const colour = CLASSIFICATION_COLOURS.get(normalizeIconKey(slug)) ?? colours.muted;

  if (!header && !failed) return <Spinner fills label="Loading the list" />;
  const isLooking = running !== null && running !== 'more';
  const isAtEnd = failed?.kind === 'more' && items.length > 0;
  const failure = failed && (
    <LoadFailureState
      compact
      message={apiErrorMessage(failed.error, 'This classification could not be loaded.')}
      onRetry={() => pages.run(isAtEnd ? 'more' : 'pull')}
    />
  );
  return (
    <FlatList
      data={items.slice(0, shown.count)}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
      renderItem={({ item }) => (
        <FellRow
          fell={item}
          classificationSlug={slug}
          accentColor={colour}
          // Tumps are too many and too small to have pages of their own.
          onPress={slug === 'tump' ? undefined : () => onOpen(item)}
          onToggleManualSummit={() => void summits.toggle(item)}
          toggleBusy={summits.isBusy(item)}
        />
      )}
      ListHeaderComponent={
        <View style={styles.top}>
          {header && <HillListCard slug={slug} header={header} colour={colour} />}
          {header && header.richDescription !== '' && (
            <AboutList title={header.title} article={header.richDescription} />
          )}
          {header && (
            <Text style={styles.heading}>
              {HEADINGS[query.status]}
              {known && ` · ${formatCount(header.found)}`}
            </Text>
          )}
          <HillListControls query={query} onChange={setQuery} />
          {!isAtEnd && failure}
        </View>
      }
      ListEmptyComponent={
        isLooking ? <Spinner /> : failed ? null : <Text style={styles.quiet}>No hills found.</Text>
      }
      ListFooterComponent={
        isAtEnd && !running ? (
          failure
        ) : (
          <Footer
            isLoading={running === 'more'}
            hasHidden={items.length > shown.count}
            hasMore={nextPage !== null && items.length > 0}
            onShow={shown.more}
            onLoad={() => pages.run('more')}
            end={
              items.length > 0 && header
                ? `${header.found > 1 ? 'All ' : ''}${countWithNoun(header.found, 'hill')} shown`
                : ''
            }
          />
        )
      }
    />
  );
}

const HEADINGS = { '': 'ALL HILLS', bagged: 'SUMMITED', unbagged: 'NOT YET' };

interface FooterProps {
  isLoading: boolean;
  hasHidden: boolean;
  hasMore: boolean;
  onShow: () => void;
  onLoad: () => void;
  end: string;
}

function Footer({ isLoading, hasHidden, hasMore, onShow, onLoad, end }: FooterProps) {
  if (isLoading) return <Spinner label="Loading more hills" />;
  if (hasHidden) return <Button kind="outline" label="Show more hills" onPress={onShow} />;
  if (hasMore) return <Button kind="outline" label="Load more hills" onPress={onLoad} />;
  return end ? <Text style={styles.quiet}>{end}</Text> : null;
}

const styles = StyleSheet.create({
  // Leaves room for the error message that replaces the last button when loading more hills fails.
  list: { gap: 10, paddingHorizontal: 16, paddingBottom: 100 },
  top: { gap: 14, paddingBottom: 4 },
  heading: { color: colours.muted, fontSize: 13, fontWeight: '700', letterSpacing: 1 },
  quiet: { padding: 16, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
