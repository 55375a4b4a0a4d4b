import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentSheet } from '@/components/activities/comments/CommentSheet';
import { ShareSheet } from '@/components/activities/ShareSheet';
import { StitchModal } from '@/components/activities/StitchModal';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { Press } from '@/components/ui/Press';
import { TapArea } from '@/components/ui/TapArea';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { cardBadge, cardMedia, ROUTE_COLOUR } from '@/lib/activities/cardContent';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { activityPath } from '@/lib/activities/requests';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ActionBar } from './ActionBar';
import { CardFigures } from './CardFigures';
import { CardHeader } from './CardHeader';
import { CardHills } from './CardHills';
import { Description } from './Description';
import { LikersSheet } from './LikersSheet';
import { OwnerMenu } from './OwnerMenu';
import { PhotoGrid } from './PhotoGrid';
import { ScarrowdenStaticMap } from './ScarrowdenStaticMap';
import { useBriefHighlight } from './useBriefHighlight';

interface Props {
  /** With the user's latest changes from `activityEdits`. Paged lists apply them already. */
  activity: ActivityCardItem;
  /** A notification has led to this card, so it glows for a moment. */
  notificationHighlighted?: boolean;
  /** Opens the comments as soon as the card appears. */
  openComments?: boolean;
  targetCommentId?: string;
}

type Sheet = 'menu' | 'comments' | 'send' | 'likers' | 'stitch';

/** One activity in a feed. A tap opens its page. */
export function ActivityCard(props: Props) {
  const { activity, notificationHighlighted = false, openComments = false, targetCommentId } = props;
  const { id, name, description, fellNames } = activity;
  const session = useSession();
  const isGlowing = useBriefHighlight(notificationHighlighted);
  const [opened, setOpened] = useState<Sheet | null>(null);
  const [viewedIndex, setViewedIndex] = useState<number | null>(null);
  const { hasRoute, cover, grid } = cardMedia(activity);
  const colour = cardBadge(activity).badge?.color ?? ROUTE_COLOUR;
  const open = () => navigation.push(activityPath(id));
  const close = () => setOpened(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another target comment opens the comments again.
  useEffect(() => {
    if (openComments) setOpened('comments');
  }, [openComments, targetCommentId]);

  return (
    <FontScaleLimit value={1.5}>
      <View style={[styles.card, isGlowing && styles.glowing]}>
        {/* For taps only: a button can't contain other buttons. Screen readers use the link in the title. */}
        <TapArea onPress={open}>
          <CardHeader activity={activity} colour={colour} onMenu={() => setOpened('menu')} />
          {(hasRoute || cover) && (
            <View style={styles.media}>
              {hasRoute && <ScarrowdenStaticMap activity={activity} colour={colour} />}
              {cover && (
                <ActivityMediaView url={cover.url} mediaType={cover.mediaType} style={styles.cover} />
              )}
            </View>
          )}
          <View style={styles.content}>
            <Press role="link" aria-label={`Open ${name}`} onPress={open}>
              <Text numberOfLines={2} style={styles.title}>
                {name}
              </Text>
            </Press>
            {fellNames.length > 0 && <CardHills fells={fellNames} />}
            <CardFigures activity={activity} />
            <PhotoGrid photos={grid} onOpen={setViewedIndex} />
            {!!description?.trim() && <Description text={description} />}
          </View>
        </TapArea>
        {/* Outside the tap area. Inside it, a tap on a busy button would open the page. */}
        <ActionBar
          activity={activity}
          onLikers={() => setOpened('likers')}
          onComments={() => (session ? setOpened('comments') : open())}
          onShare={() => setOpened('send')}
        />
        {opened === 'menu' && (
          <OwnerMenu
            activity={activity}
            onClose={close}
            onSendPrivately={() => setOpened('send')}
            onStitch={() => setOpened('stitch')}
          />
        )}
        {opened === 'comments' && session && (
          <CommentSheet activity={activity} targetCommentId={targetCommentId} onClose={close} />
        )}
        {opened === 'send' && <ShareSheet activity={activity} onClose={close} />}
        {opened === 'stitch' && <StitchModal routeId={id} onClose={close} />}
        {opened === 'likers' && <LikersSheet activity={activity} onClose={close} />}
        {viewedIndex !== null && (
          <ActivityPhotoViewer photos={grid} startIndex={viewedIndex} onClose={() => setViewedIndex(null)} />
        )}
      </View>
    </FontScaleLimit>
  );
}

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    borderRadius: 18,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  glowing: { borderColor: '#86efac' },
  media: { marginTop: 12 },
  cover: { width: '100%', height: 200 },
  content: { gap: 10, paddingHorizontal: 14, paddingTop: 12, paddingBottom: 12 },
  title: { color: colours.text, fontSize: 18, lineHeight: 24, fontWeight: '800', letterSpacing: -0.2 },
});
