import Pin from 'lucide-react-native/icons/pin';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { usableAttachments } from '@/lib/forum/attachments';
import { shownAuthor } from '@/lib/forum/authors';
import { FORUM_GREEN, toHexColour } from '@/lib/forum/colour';
import { parseFellsWithClassification } from '@/lib/forum/linkedHills';
import type { ListedPost } from '@/lib/forum/reactions';
import { countWithNoun, formatAge } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { navigation } from '@/platform/navigation';
import { CardReactions } from './CardReactions';

const MAX_LABELS = 3;
const MAX_PHOTOS = 2;

interface Props {
  post: ListedPost;
  onBookmark: (post: ListedPost) => Promise<unknown>;
}

/** One post in the forum's list. Tapping it opens the post, and tapping a hill opens the hill's page. */
export function ForumPostCard({ post, onBookmark }: Props) {
  const { id, title, body, category } = post;
  return (
    <View style={[styles.card, { borderLeftColor: toHexColour(category?.color ?? FORUM_GREEN) }]}>
      <Press
        aria-label={`Open forum post ${title}`}
        onPress={() => navigation.push(`/forum-post/${id}`)}
        style={styles.content}
      >
        <Author post={post} />
        <Text style={styles.title}>{title}</Text>
        {/* Line breaks are removed, because an empty line would use up one of the three lines. */}
        <Text numberOfLines={3} look="reading">
          {body.replace(/\s+/g, ' ')}
        </Text>
        <Attached post={post} />
        <Labels post={post} />
      </Press>
      <LinkedHills post={post} />
      <CardReactions post={post} onBookmark={onBookmark} />
    </View>
  );
}

function Author({ post: { user, createdAt, isPinned } }: { post: ListedPost }) {
  const { name, image } = shownAuthor(user, 'Scarrowden member');
  const age = useUpToDate(() => formatAge(createdAt, { ending: '' }));
  return (
    <View style={styles.author}>
      <Avatar image={image} name={name} size={36} />
      <View style={styles.authorTexts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text look="small">{age ?? 'Recently'}</Text>
      </View>
      {isPinned && (
        <View style={styles.pinned}>
          <Pin size={13} color={colours.leaf} />
          <Text style={styles.pinnedText}>Pinned</Text>
        </View>
      )}
    </View>
  );
}

function Attached({ post }: { post: ListedPost }) {
  const { photos, routes } = usableAttachments(post.attachments);
  const shown = photos.slice(0, MAX_PHOTOS);
  return (
    <>
      {shown.length > 0 && (
        <View aria-label={countWithNoun(shown.length, 'attached photo')} style={styles.photos}>
          {shown.map(({ key, url }, index) => (
            <ActivityMediaView
              key={key}
              url={url}
              accessibilityLabel={`Attached forum photo ${index + 1}`}
              style={styles.photo}
            />
          ))}
        </View>
      )}
      {routes.length > 0 && (
        <View aria-label={countWithNoun(routes.length, 'attached GPX route')} style={styles.note}>
          <RouteIcon size={16} color={colours.leaf} />
          <Text style={styles.noteText}>
            {routes.length === 1 ? 'GPX route attached' : `${routes.length} GPX routes attached`}
          </Text>
        </View>
      )}
    </>
  );
}

function Labels({ post: { tags } }: { post: ListedPost }) {
  if (tags.length === 0) return null;
  return (
    <View style={styles.labels}>
      {tags.slice(0, MAX_LABELS).map(({ tag: { name } }) => (
        <Text key={name} style={styles.label}>
          {name}
        </Text>
      ))}
    </View>
  );
}

function LinkedHills({ post: { fellName, fellSlug, fellClassification } }: { post: ListedPost }) {
  const hills = parseFellsWithClassification(fellName, fellSlug, fellClassification, colours.muted);
  if (hills.length === 0) return null;
  return (
    <View style={[styles.labels, styles.hills]}>
      {hills.map(({ name, slug, color }) => (
        <ClassificationPill
          key={slug || name}
          fell={{ name }}
          size="sm"
          color={toHexColour(color)}
          onPress={slug ? () => navigation.push(`/fell/${encodeURIComponent(slug)}`) : undefined}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 18, borderLeftWidth: 4, backgroundColor: CHARCOAL_CARD },
  content: { gap: 8, padding: 14, paddingBottom: 10 },
  author: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  authorTexts: { flex: 1 },
  name: { color: colours.soft, fontSize: 14, fontWeight: '700' },
  pinned: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  pinnedText: { color: colours.leaf, fontSize: 13, fontWeight: '700' },
  title: { color: colours.text, fontSize: 18, lineHeight: 23, fontWeight: '800' },
  photos: { flexDirection: 'row', gap: 8, marginTop: 4 },
  photo: { flex: 1, height: 112, borderRadius: 12, overflow: 'hidden' },
  note: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  noteText: { color: colours.leaf, fontSize: 14, fontWeight: '600' },
  labels: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  hills: { paddingHorizontal: 14, paddingBottom: 12 },
  label: {
    paddingHorizontal: 9,
    paddingVertical: 4,
    borderRadius: 10,
    overflow: 'hidden',
    color: colours.soft,
    fontSize: 12,
    fontWeight: '600',
    backgroundColor: 'rgba(255,255,255,0.07)',
  },
});
