import ImagePlus from 'lucide-react-native/icons/image-plus';
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { CORNER_OVERHANG, CornerButton } from '@/components/ui/CornerButton';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { CHARCOAL, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import type { useActivityPhotos } from './useActivityPhotos';

interface Props {
  photos: ReturnType<typeof useActivityPhotos>;
  onPreview: (photo: string) => void;
}

export function PhotoStrip({ photos, onPreview }: Props) {
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.strip}>
      {photos.suggested.map((photo, index) => (
        <Thumbnail
          key={photo}
          photo={photo}
          isSuggested
          label={`Preview suggested photo ${index + 1}`}
          onPress={() => onPreview(photo)}
          corner={
            <CornerButton
              label={`Add suggested photo ${index + 1}`}
              icon={<Plus size={18} strokeWidth={3} color={CHARCOAL} />}
              colour={colours.good}
              onPress={() => photos.addSuggested(photo)}
            />
          }
        />
      ))}
      {photos.added.map((photo, index) => (
        <Thumbnail
          key={photo}
          photo={photo}
          label={`Preview added photo ${index + 1}`}
          onPress={() => onPreview(photo)}
          corner={
            <CornerButton
              label={`Remove photo ${index + 1}`}
              icon={<X size={18} strokeWidth={3} color={colours.white} />}
              colour="rgba(17,17,17,0.85)"
              onPress={() => photos.remove(photo)}
            />
          }
        />
      ))}
      <Press
        aria-label="Add photos"
        aria-busy={photos.isPicking}
        onPress={photos.pickPhoto}
        style={[styles.square, styles.add]}
      >
        {photos.isPicking ? (
          <Spinner isIcon colour={colours.leaf} />
        ) : (
          <ImagePlus size={26} color={colours.leaf} />
        )}
        <Text style={styles.addText}>ADD</Text>
      </Press>
    </ScrollView>
  );
}

interface ThumbnailProps {
  photo: string;
  isSuggested?: boolean;
  label: string;
  onPress: () => void;
  corner: ReactNode;
}

function Thumbnail({ photo, isSuggested, label, onPress, corner }: ThumbnailProps) {
  return (
    <View style={styles.thumbnail}>
      <Press aria-label={label} onPress={onPress} style={[styles.square, isSuggested && styles.suggested]}>
        <Picture source={{ uri: photo }} style={[styles.picture, isSuggested && styles.dimmed]} />
      </Press>
      {corner}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { gap: 2 },
  // Room for the corner button's touch area, which must not cover the middle of the photo.
  thumbnail: { paddingTop: CORNER_OVERHANG, paddingRight: CORNER_OVERHANG },
  square: { width: 80, height: 80, overflow: 'hidden', borderRadius: 14, backgroundColor: CHARCOAL_ELEVATED },
  suggested: { borderWidth: 2, borderColor: colours.good },
  picture: { flex: 1 },
  dimmed: { opacity: 0.6 },
  add: {
    marginTop: CORNER_OVERHANG,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colours.faint,
  },
  addText: { color: colours.leaf, fontSize: 13, fontWeight: '800' },
});
