import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CommentSheet } from '@/components/activities/comments/CommentSheet';
import { ShareSheet } from '@/components/activities/ShareSheet';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { useOneTimeParams } from '@/components/navigation/useOneTimeParams';
import { Spinner } from '@/components/ui/Spinner';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { RefreshControl } from '@/platform/refreshControl';
import { ActionRow } from './ActionRow';
import { MainFigures } from './MainFigures';
import { MapHeader } from './MapHeader';
import { PlannedButtons } from './PlannedButtons';
import { SavedCopyNotice } from './SavedCopyNotice';
import { ShareRow } from './ShareRow';
import { SECTIONS } from './sections';
import { TitleBlock } from './TitleBlock';
import type { ActivityPageState, PageProps } from './useActivityPage';
import { useCoverHeight } from './useCoverHeight';
import { useDeletePhoto } from './useDeletePhoto';

/** How long the page waits for photos and other parts. Later ones push down what the user is reading. */
const PARTS_GRACE_MS = 1500;

interface Props {
  state: ActivityPageState;
  page: PageProps;
  onBack: () => void;
}

export function ActivityPage({ state, page, onBack }: Props) {
  const { activity, parts } = page;
  const { bottom } = useSafeAreaInsets();
  const top = useCoverHeight();
  const session = useSession();
  const [sendSheetVisible, setSendSheetVisible] = useState(false);
  const [comments, setComments] = useState<{ targetId?: string } | null>(null);
  const [viewerStartIndex, setViewerStartIndex] = useState<number | null>(null);
  useOneTimeParams(['commentId', 'openComments'], ({ commentId, openComments }) => {
    if (commentId || openComments === '1') setComments({ targetId: commentId || undefined });
  });
  const isWaiting = useGrace() && state.arePartsComing;
  const confirmDeletePhoto = useDeletePhoto(activity.id, parts.photos, state.setPhotos, setViewerStartIndex);

  return (
    <>
      <TopoBackground />
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={
          <RefreshControl
            refreshing={state.isLoading}
            onRefresh={state.reload}
            tintColor={colours.action}
            progressViewOffset={top}
          />
        }
        contentContainerStyle={{ paddingBottom: bottom + 32 }}
      >
        <MapHeader {...page} onBack={onBack} />
        <View style={styles.regions}>
          <SavedCopyNotice {...state} />
          <TitleBlock {...page} />
          <MainFigures activity={activity} />
          <ActionRow
            activity={activity}
            onSend={() => setSendSheetVisible(true)}
            onComments={() => setComments({})}
          />
          {!activity.completed && <PlannedButtons {...page} />}
          {isWaiting ? (
            <Spinner />
          ) : (
            <>
              {SECTIONS.map(([name, Section]) => (
                <Section key={name} {...page} onViewPhoto={setViewerStartIndex} />
              ))}
              <ShareRow activity={activity} />
            </>
          )}
        </View>
      </ScrollView>
      {/* Covers content that scrolls up behind the status bar. */}
      <View pointerEvents="none" style={[styles.cover, { height: top }]} />
      {comments && (
        <CommentSheet
          activity={activity}
          targetCommentId={comments.targetId}
          onClose={() => setComments(null)}
        />
      )}
      {sendSheetVisible && (
        <ShareSheet activity={activity} recipients="followers" onClose={() => setSendSheetVisible(false)} />
      )}
      {viewerStartIndex !== null && (
        <ActivityPhotoViewer
          photos={parts.photos}
          startIndex={viewerStartIndex}
          onClose={() => setViewerStartIndex(null)}
          onDeletePhoto={activity.isOwner && session ? confirmDeletePhoto : undefined}
        />
      )}
    </>
  );
}

/** True for a moment after the page has opened. */
function useGrace(): boolean {
  const [isOver, setOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setOver, PARTS_GRACE_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return !isOver;
}

const styles = StyleSheet.create({
  regions: { gap: 14, paddingHorizontal: 14, paddingTop: 16 },
  cover: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: CHARCOAL },
});
