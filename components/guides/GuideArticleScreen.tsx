import { useLocalSearchParams } from 'expo-router';
import Calendar from 'lucide-react-native/icons/calendar';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Share2 from 'lucide-react-native/icons/share-2';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { normaliseGuideArticle, type ReadArticle, readArticle } from '@/lib/guides/article';
import { guideImageUri } from '@/lib/guides/images';
import { firstParam, withQuery } from '@/lib/navigation/params';
import { formatDate } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { links } from '@/platform/links';
import { share } from '@/platform/share';
import { ArticleNodes } from './ArticleNodes';
import { GuideHeader, GuideTopButtons } from './GuideHeader';
import { OpenArticle } from './guideLink';
import { SaveGuideButton } from './SaveGuideButton';
import { TOC } from './TOC';
import { useGuideBack } from './useGuideBack';

const HEAD_ROOM = 68;
const READING_LINE = 60;
const NOWHERE = -1;

async function loadArticle(path: string, signal: AbortSignal) {
  if (/^\/|\/$/.test(path)) throw new Error('Guide not found');
  const reply = await apiJson(`/guides/${path}`, { signal, redirectOnUnauthorized: false });
  const article = normaliseGuideArticle(reply);
  if (!article) throw new Error('Invalid guide response');
  return readArticle(article);
}

export function GuideArticleScreen() {
  const { top } = useSafeAreaInsets();
  const params = useLocalSearchParams();
  const [categorySlug, pageSlug, from, categoryFrom] = [
    params.categorySlug,
    params.pageSlug,
    params.from,
    params.categoryFrom,
  ].map(firstParam) as [string, string, string, string];
  const path = [categorySlug, pageSlug].map(encodeURIComponent).join('/');
  const load = useLoad(path, (signal) => loadArticle(path, signal), { retries: 'never' });
  const article = load.value;
  const back = useGuideBack({
    from,
    label: from === 'guide-category' ? 'Collection' : 'Guides',
    fallbackRoute: withQuery(`/guides/${encodeURIComponent(categorySlug)}`, {
      from: categoryFrom === 'saved-guides' ? categoryFrom : '',
    }),
  });
  const website = useAction(() => links.open(`${WEB_BASE_URL}/guides/${path}`), {
    failure: {
      title: 'Could not open the website',
      message: 'Please try again when you have a connection.',
      overridesErrorMessage: true,
    },
  });

  return (
    <FontScaleLimit value={1.5}>
      <LoadedPage
        load={load}
        failure="This guide could not be loaded."
        failureTitle="This guide did not load"
        retrySpoken="Try loading this guide again"
        afterFailure={
          <Button
            kind="quiet"
            Icon={ExternalLink}
            label="Open in browser"
            spoken="Open this guide on the Scarrowden website"
            onPress={website.run}
          />
        }
      >
        {(shown) => (
          <OpenArticle value={{ categorySlug, pageSlug }}>
            <Article key={path} article={shown} />
          </OpenArticle>
        )}
      </LoadedPage>
      <View style={[styles.top, { top: top + 8 }]}>
        <GuideTopButtons
          back={back}
          save={
            article && (
              <SaveGuideButton
                compact
                guidePath={article.canonicalPath || `/guides/${categorySlug}/${pageSlug}`}
                title={article.title}
                excerpt={article.excerpt}
                image={article.coverImage}
              />
            )
          }
        />
      </View>
    </FontScaleLimit>
  );
}

function Article({ article }: { article: ReadArticle }) {
  const { title, excerpt, coverImage, category, headings, parts } = article;
  const { top } = useSafeAreaInsets();
  const scroll = useRef<ScrollView>(null);
  const tops = useRef(new Map<number, number>());
  const [activeIdx, setActiveIdx] = useState(0);
  /**
   * The scroll position that the last tapped entry of the contents leads to, and how far away the page still
   * was. `NOWHERE` once the page has moved away from it.
   */
  const jump = useRef({ to: 0, away: NOWHERE });

  /**
   * Whether the page is still scrolling to the tapped heading, or has stopped as near to it as possible. In a
   * short article, the last headings can't reach the top.
   */
  function isLed(y: number): boolean {
    const away = Math.abs(y - jump.current.to);
    const isNearer = away <= jump.current.away;
    jump.current.away = isNearer ? away : NOWHERE;
    return isNearer;
  }
  function follow(y: number) {
    if (isLed(y)) return;
    const read = [...tops.current].filter(([, at]) => at <= y + READING_LINE).map(([heading]) => heading);
    setActiveIdx(Math.max(0, ...read));
  }
  function goTo(heading: number) {
    setActiveIdx(heading);
    const at = tops.current.get(heading);
    if (at === undefined) return;
    const to = Math.max(0, at - top - HEAD_ROOM);
    jump.current = { to, away: Infinity };
    scroll.current?.scrollTo({ y: to, animated: true });
  }

  return (
    <ScrollView
      ref={scroll}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={100}
      onScroll={({ nativeEvent }) => follow(nativeEvent.contentOffset.y)}
      contentContainerStyle={styles.content}
    >
      <GuideHeader picture={guideImageUri(coverImage)} badge={category} title={title} text={excerpt}>
        <Facts article={article} />
      </GuideHeader>
      <TOC headings={headings} activeIdx={activeIdx} onPress={goTo} />
      <ArticleNodes parts={parts} onHeadingOffset={(heading, at) => tops.current.set(heading, at)} />
    </ScrollView>
  );
}

function Facts({ article: { title, updatedAt, minutes } }: { article: ReadArticle }) {
  const sharing = useAction(() => share.text({ title, message: `${title} — Scarrowden` }), {
    failure: { title: 'Could not open sharing', message: 'Please try again.' },
  });
  if (!updatedAt) return null;
  return (
    <View style={styles.facts}>
      <View style={styles.fact}>
        <Calendar size={16} color={colours.muted} />
        <Text style={styles.factText}>
          Updated {formatDate(updatedAt, 'D MMMM YYYY')} · {minutes} min read
        </Text>
      </View>
      <Button
        kind="quiet"
        size="small"
        Icon={Share2}
        label="Share"
        spoken={`Share ${title}`}
        onPress={sharing.run}
        style={styles.share}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingBottom: 60 },
  // Stays in place while the page scrolls underneath.
  top: { position: 'absolute', left: 16, right: 16, pointerEvents: 'box-none' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  fact: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  factText: { flexShrink: 1, color: colours.muted, fontSize: 14 },
  share: { alignSelf: 'center', marginLeft: 'auto' },
});
