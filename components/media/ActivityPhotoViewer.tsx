import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Trash from 'lucide-react-native/icons/trash-2';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';
import { MediaPages } from './MediaPages';
import { useCurrentPage } from './useCurrentPage';

export interface ViewedMedia {
  url: string;
  id?: string | number | null;
  mediaType?: string | null;
  caption?: string | null;
}

interface Props {
  photos: readonly ViewedMedia[];
  /** The index of the photo to show first. Null keeps the viewer closed. */
  startIndex: number | null;
  /** What screen readers call one of the photos. */
  accessibilityContext?: string;
  onClose: () => void;
  /** With it, the viewer has a delete button. The callback must ask for confirmation and delete the photo. */
  onDeletePhoto?: (photo: ViewedMedia, index: number) => void;
}

/** Shows photos and videos full screen. The user swipes through them. */
export function ActivityPhotoViewer(props: Props) {
  const { photos, startIndex, accessibilityContext = 'Activity photo', onClose } = props;
  const isOpen = startIndex !== null;
  const isEmpty = photos.length === 0;
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isOpen && isEmpty) close();
  }, [isOpen, isEmpty]);
  return (
    <Modal
      aria-label={accessibilityContext}
      transparent
      statusBarTranslucent
      visible={isOpen && !isEmpty}
      animationType="fade"
      onRequestClose={onClose}
    >
      {isOpen && !isEmpty && (
        <Viewer
          {...props}
          key={startIndex}
          startIndex={startIndex}
          accessibilityContext={accessibilityContext}
        />
      )}
    </Modal>
  );
}

function Viewer(props: Props & { startIndex: number; accessibilityContext: string }) {
  const { photos, startIndex, accessibilityContext, onClose, onDeletePhoto } = props;
  const { width, height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const { list, index, goTo, onScroll, onTouchStart } = useCurrentPage<ViewedMedia>(
    startIndex,
    photos.length,
    width,
  );
  const current = photos[index]!;
  const name = accessibilityContext.toLowerCase();
  const hint = photos.length > 1 ? 'Swipe left or right for more' : '';
  return (
    <View style={styles.screen}>
      <StatusBar hidden />
      <MediaPages
        ref={list}
        photos={photos}
        index={index}
        mediaLabel={accessibilityContext}
        width={width}
        mediaHeight={Math.max(240, height - insets.top - insets.bottom - 150)}
        onScroll={onScroll}
        onTouchStart={onTouchStart}
      />
      <View pointerEvents="box-none" style={[styles.top, { top: Math.max(insets.top, 12) }]}>
        <Text aria-live="polite" style={styles.counter}>
          {index + 1} / {photos.length}
        </Text>
        <IconButton
          Icon={X}
          label="Close photo viewer"
          colour={colours.white}
          onPress={onClose}
          style={[styles.round, styles.close]}
        />
      </View>
      <View style={[styles.bottom, { paddingBottom: Math.max(insets.bottom, 18) }]}>
        <ScrollView key={index} style={styles.captionBox}>
          <Text style={styles.caption}>{current.caption || hint}</Text>
        </ScrollView>
        <View style={styles.row}>
          <IconButton
            Icon={ChevronLeft}
            label={`Previous ${name}`}
            colour={colours.white}
            disabled={index === 0}
            onPress={() => goTo(index - 1)}
            style={styles.round}
          />
          {onDeletePhoto && (
            <Button
              label="Delete"
              kind="danger"
              size="small"
              Icon={Trash}
              spoken={`Delete ${name}`}
              onPress={() => onDeletePhoto(current, index)}
              style={styles.delete}
            />
          )}
          <IconButton
            Icon={ChevronRight}
            label={`Next ${name}`}
            colour={colours.white}
            disabled={index === photos.length - 1}
            onPress={() => goTo(index + 1)}
            style={styles.round}
          />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#050505' },
  top: { position: 'absolute', left: 0, right: 0, minHeight: 44, justifyContent: 'center' },
  counter: { color: colours.white, fontSize: 15, fontWeight: '700', textAlign: 'center' },
  round: { backgroundColor: 'rgba(255,255,255,0.14)' },
  close: { position: 'absolute', right: 12 },
  bottom: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    gap: 10,
    paddingTop: 12,
    paddingHorizontal: 16,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  // Half a line at the end shows that a long caption can be scrolled.
  captionBox: { flexGrow: 0, maxHeight: 210 },
  caption: { color: colours.soft, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  delete: { alignSelf: 'center' },
});
