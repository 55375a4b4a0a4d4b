import type { Ref } from 'react';
import { FlatList, type FlatListProps, StyleSheet, View } from 'react-native';
import { ActivityMediaView } from './ActivityMediaView';
import type { ViewedMedia } from './ActivityPhotoViewer';

interface Props extends Pick<FlatListProps<ViewedMedia>, 'onScroll' | 'onTouchStart'> {
  ref: Ref<FlatList<ViewedMedia>>;
  photos: readonly ViewedMedia[];
  index: number;
  mediaLabel: string;
  width: number;
  mediaHeight: number;
}

/** One page for each photo, side by side. */
export function MediaPages({ photos, index, mediaLabel, width, mediaHeight, ...list }: Props) {
  const label = (photo: ViewedMedia, at: number) =>
    `${mediaLabel} ${at + 1} of ${photos.length}${photo.caption ? `, ${photo.caption}` : ''}`;
  return (
    <FlatList
      {...list}
      horizontal
      pagingEnabled
      disableIntervalMomentum
      directionalLockEnabled
      bounces={false}
      decelerationRate="fast"
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      data={photos}
      extraData={index}
      keyExtractor={({ id, url }, at) => (id == null ? `${url}-${at}` : String(id))}
      getItemLayout={(_, at) => ({ length: width, offset: width * at, index: at })}
      initialScrollIndex={index}
      initialNumToRender={1}
      windowSize={3}
      renderItem={({ item, index: at }) => (
        <View style={[styles.page, { width }]}>
          <ActivityMediaView
            controls
            showsSpinner
            url={item.url}
            mediaType={item.mediaType}
            active={at === index}
            contentFit="contain"
            accessibilityLabel={label(item, at)}
            style={[styles.media, { width, height: mediaHeight }]}
          />
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center' },
  media: { backgroundColor: 'transparent' },
});
