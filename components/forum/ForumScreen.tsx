import MessagesSquare from 'lucide-react-native/icons/messages-square';
import Upload from 'lucide-react-native/icons/upload';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { FeedSwitch } from '@/components/community/FeedSwitch';
import { ChoiceSheet } from '@/components/ui/Choices';
import { FocusedScreenMount } from '@/components/ui/FocusedScreenMount';
import { PagedList } from '@/components/ui/PagedList';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { FontScaleLimit } from '@/components/ui/Text';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { createForumFeed } from '@/lib/forum/feed';
import { FORUM_SORT_OPTIONS } from '@/lib/forum/topics';
import { openUploadSheet } from '@/lib/navigation/uploadSheet';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { FilterSheet } from './FilterSheet';
import { ForumHeader } from './ForumHeader';
import { ForumPostCard } from './ForumPostCard';

const SORTS = FORUM_SORT_OPTIONS.map(({ value, label }) => ({ key: value, label }));
const EMPTY = { Icon: MessagesSquare, title: 'No posts found', text: 'Try clearing your search or filters.' };

/** The Mountain Forum. Each visit starts at the top, with no filters set. */
export const ForumScreen = () => (
  <FocusedScreenMount>
    <FontScaleLimit value={1.5}>
      <ForumContent />
    </FontScaleLimit>
  </FocusedScreenMount>
);

function ForumContent() {
  const [feed] = useState(createForumFeed);
  const sort = useStore(feed.filter, (filter) => filter.sort);
  const [sheet, setSheet] = useState<'sort' | 'filter' | null>(null);
  useEffect(() => feed.leave, [feed]);
  return (
    <>
      <TopoBackground />
      <ScreenHeader
        title="Feed"
        showMessages
        showNotifications
        rightAction={{
          icon: <Upload size={22} color={colours.muted} strokeWidth={1.8} />,
          accessibilityLabel: 'Upload activity',
          onPress: openUploadSheet,
        }}
      />
      <FeedSwitch
        current="forum"
        onChoose={(half) => (half === 'community' ? navigation.backTo('/') : void feed.pages.run('pull'))}
      />
      <PagedList
        pages={feed.pages}
        hasTallRows
        top={<ForumHeader feed={feed} onSort={() => setSheet('sort')} onFilter={() => setSheet('filter')} />}
        row={(post) => <ForumPostCard post={post} onBookmark={feed.bookmark} />}
        empty={EMPTY}
        failure="The Mountain Forum could not be loaded."
        style={styles.list}
      />
      <ChoiceSheet
        visible={sheet === 'sort'}
        title="Sort posts"
        options={SORTS}
        chosen={sort}
        onChoose={(key) => feed.choose({ sort: key })}
        onClose={() => setSheet(null)}
      />
      <FilterSheet feed={feed} visible={sheet === 'filter'} onClose={() => setSheet(null)} />
    </>
  );
}

const styles = StyleSheet.create({
  // Leaves room for the record button, which sticks out above the tab bar.
  list: { gap: 12, padding: 12, paddingBottom: 36 },
});
