import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Clock from 'lucide-react-native/icons/clock';
import Flame from 'lucide-react-native/icons/flame';
import Plus from 'lucide-react-native/icons/plus';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import buttermere from '@/assets/images/buttermere.jpg';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { type ForumFeed, MAX_SEARCH_LENGTH } from '@/lib/forum/feed';
import { FORUM_SORT_OPTIONS } from '@/lib/forum/topics';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { Picture } from '@/platform/picture';

const SORT_ICONS = { recent: Clock, popular: ThumbsUp, trending: Flame };

interface Props {
  feed: ForumFeed;
  onSort: () => void;
  onFilter: () => void;
}

/** The top of the forum: a banner, the search field and the filters. */
export function ForumHeader({ feed, onSort, onFilter }: Props) {
  const { sort, scope, topic, text } = useStore(feed.filter);
  const active = Number(scope !== 'all') + Number(topic !== '');
  const SortIcon = SORT_ICONS[sort];
  const sortLabel = FORUM_SORT_OPTIONS.find(({ value }) => value === sort)!.label;
  return (
    <View style={styles.top}>
      <Hero />
      <SearchField
        label="Search the mountain forum"
        placeholder="Search the forum…"
        clearLabel="Clear forum search"
        text={text}
        maxLength={MAX_SEARCH_LENGTH}
        onChangeText={feed.handleSearch}
      />
      <View style={styles.tools}>
        <Press aria-label={`Sort posts: ${sortLabel}`} onPress={onSort} style={[styles.tool, styles.sort]}>
          <SortIcon size={17} color={colours.leaf} />
          <Text style={[styles.toolText, styles.sortText]}>{sortLabel}</Text>
          <ChevronDown size={17} color={colours.muted} />
        </Press>
        <Press
          aria-label={active ? `Filter posts, ${active} active` : 'Filter posts'}
          onPress={onFilter}
          style={[styles.tool, active > 0 && styles.active]}
        >
          <SlidersHorizontal size={17} color={active ? colours.leaf : colours.muted} />
          <Text style={styles.toolText}>Filters</Text>
          {active > 0 && <Text style={styles.badge}>{active}</Text>}
        </Press>
      </View>
    </View>
  );
}

const Hero = () => (
  <View style={styles.hero}>
    <Picture source={buttermere} style={StyleSheet.absoluteFill} />
    <View style={[StyleSheet.absoluteFill, styles.veil]} />
    <Text role="heading" maxFontSizeMultiplier={1.3} style={styles.heroTitle}>
      Mountain <Text style={styles.green}>Forum</Text>
    </Text>
    <Text style={styles.heroLine}>Walk them. Run them. Share them.</Text>
    <Text style={styles.heroText}>
      Ask questions, swap advice and make friends with people who understand life in the hills.
    </Text>
    <Button
      label="New Post"
      spoken="New forum post"
      Icon={Plus}
      onPress={() => navigation.push('/forum-create')}
      style={styles.heroButton}
    />
  </View>
);

const styles = StyleSheet.create({
  top: { gap: 12, marginBottom: 12 },
  hero: {
    minHeight: 250,
    justifyContent: 'flex-end',
    gap: 6,
    padding: 18,
    borderRadius: 22,
    overflow: 'hidden',
  },
  veil: { backgroundColor: 'rgba(0,0,0,0.55)' },
  heroTitle: { color: colours.white, fontSize: 32, lineHeight: 38, fontWeight: '900', letterSpacing: -0.8 },
  green: { color: colours.leaf, fontWeight: '900' },
  heroLine: { color: colours.white, fontSize: 16, fontWeight: '700' },
  heroText: { color: colours.text, fontSize: 15, lineHeight: 21 },
  heroButton: { alignSelf: 'flex-start', marginTop: 8 },
  tools: { flexDirection: 'row', gap: 8 },
  tool: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: CHARCOAL_CARD,
  },
  sort: { flex: 1 },
  active: { borderColor: colours.leaf },
  toolText: { color: colours.soft, fontSize: 15, fontWeight: '600' },
  sortText: { flex: 1 },
  badge: {
    minWidth: 20,
    paddingHorizontal: 5,
    borderRadius: 10,
    overflow: 'hidden',
    textAlign: 'center',
    color: colours.white,
    fontSize: 13,
    lineHeight: 20,
    fontWeight: '800',
    backgroundColor: colours.action,
  },
});
