import type { LucideIcon } from 'lucide-react-native';
import Layers from 'lucide-react-native/icons/layers';
import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import Pin from 'lucide-react-native/icons/pin';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { shownAuthor } from '@/lib/forum/authors';
import { FORUM_GREEN, toHexColour } from '@/lib/forum/colour';
import { parseFellsWithClassification } from '@/lib/forum/linkedHills';
import type { ListedPost } from '@/lib/forum/reactions';
import { withOpacity } from '@/lib/ui/colour';
import { formatAge } from '@/lib/ui/format';
import { CHARCOAL_BORDER, colours, readableAccent } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { navigation } from '@/platform/navigation';
import { ForumAttachments } from './ForumAttachments';
import { ForumRouteCard } from './ForumRouteCard';
import { ReplyCount, ViewCount } from './PostCounts';

/** A post's text with its labels, author, attachments and shared route. */
export function PostBody({ post }: { post: ListedPost }) {
  return (
    <>
      {post.isPinned && <Band Icon={Pin} text="Pinned" colour={colours.leaf} />}
      {post.isLocked && <Band Icon={Lock} text="Locked" colour={colours.warning} />}
      <Chips post={post} />
      <Text role="heading" style={styles.title}>
        {post.title}
      </Text>
      <AuthorRow post={post} />
      <View style={styles.line} />
      <Text selectable style={styles.body}>
        {post.body}
      </Text>
      <ForumAttachments attachments={post.attachments} />
      {post.sharedRoute && <ForumRouteCard route={post.sharedRoute} />}
    </>
  );
}

const Band = ({ Icon, text, colour }: { Icon: LucideIcon; text: string; colour: string }) => (
  <View style={[styles.band, { backgroundColor: withOpacity(colour, 0.12) }]}>
    <Icon size={14} color={colour} />
    <Text style={[styles.bandText, { color: colour }]}>{text}</Text>
  </View>
);

function Chips({ post }: { post: ListedPost }) {
  const { category, nationalPark, fellName, fellSlug, fellClassification } = post;
  const hills = parseFellsWithClassification(fellName, fellSlug, fellClassification, FORUM_GREEN);
  return (
    <View style={styles.chips}>
      {post.tags.map(({ tag: { name } }) => (
        <Chip key={name} text={name} />
      ))}
      {category && (
        <Chip Icon={Layers} text={category.name} colour={readableAccent(toHexColour(category.color))} />
      )}
      {hills.map(({ name, slug, color }) => (
        <ClassificationPill key={slug || name} fell={{ name }} size="sm" color={toHexColour(color)} />
      ))}
      {nationalPark && <Chip Icon={MapPin} text={nationalPark} />}
    </View>
  );
}

interface ChipProps {
  Icon?: LucideIcon;
  text: string;
  colour?: string;
}

const Chip = ({ Icon, text, colour = colours.soft }: ChipProps) => (
  <View style={[styles.chip, { borderColor: withOpacity(colour, 0.33) }]}>
    {Icon && <Icon size={12} color={colour} />}
    <Text style={[styles.chipText, { color: colour }]}>{text}</Text>
  </View>
);

function AuthorRow({ post: { user, createdAt, viewCount, replies } }: { post: ListedPost }) {
  const { name, image, profileId } = shownAuthor(user);
  const age = useUpToDate(() => formatAge(createdAt));
  const author = (
    <>
      <Avatar image={image} name={name} size={34} />
      <View style={styles.authorTexts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text look="small">{age ?? 'Recently'}</Text>
      </View>
    </>
  );
  return (
    <View style={styles.authorRow}>
      {profileId ? (
        <Press
          aria-label={`View ${name}'s profile`}
          onPress={() => navigation.push(`/profile/${encodeURIComponent(profileId)}`)}
          style={styles.author}
        >
          {author}
        </Press>
      ) : (
        <View style={styles.author}>{author}</View>
      )}
      <ViewCount count={viewCount} />
      <ReplyCount count={replies.length} />
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 10,
  },
  bandText: { fontSize: 12, fontWeight: '800', letterSpacing: 1, textTransform: 'uppercase' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 9,
    paddingVertical: 4,
    borderRadius: 12,
    borderWidth: 1,
  },
  chipText: { fontSize: 12, fontWeight: '600' },
  title: { color: colours.text, fontSize: 24, lineHeight: 30, fontWeight: '800', letterSpacing: -0.4 },
  authorRow: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  author: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 10 },
  authorTexts: { flex: 1 },
  name: { color: colours.soft, fontSize: 15, fontWeight: '700' },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: CHARCOAL_BORDER },
  body: { color: colours.text, fontSize: 16, lineHeight: 25 },
});
