import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BackPill } from '@/components/hills/BackPill';
import { PictureHeader } from '@/components/hills/PictureHeader';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { useGuideBack } from './useGuideBack';

/** The badge's background over a picture. A long title moves the badge up to where the picture is bright. */
const OVER_PICTURE = 'rgba(17,17,17,0.65)';

interface TopProps {
  back: ReturnType<typeof useGuideBack>;
  /** The button that saves the guide. */
  save?: ReactNode;
}

/** The back button and the save button. */
export const GuideTopButtons = ({ back, save }: TopProps) => (
  <View style={styles.top}>
    <BackPill {...back} />
    {save}
  </View>
);

interface Props {
  /** Undefined while the app doesn't know yet whether there is a picture. Its space is kept free. */
  picture: string | number | null | undefined;
  /** The back and save buttons. By default, only space for buttons that float above the page. */
  top?: ReactNode;
  /** What kind of guide this is. */
  badge?: string;
  colour?: string;
  title: string;
  text?: string;
  /** The maximum numbers of lines. By default, title and text are shown whole. */
  titleLines?: number;
  textLines?: number;
  children?: ReactNode;
}

/** The top of a guide: its picture, kind, title and summary. */
export function GuideHeader(props: Props) {
  const { picture, top, badge, colour = colours.leaf, title, text, titleLines, textLines, children } = props;
  return (
    <PictureHeader picture={picture}>
      {top === undefined ? <View style={styles.top} /> : top}
      <View style={{ height: picture === null ? 20 : 130 }} />
      {badge && (
        <Text
          style={[
            styles.badge,
            { color: colour, backgroundColor: picture ? OVER_PICTURE : withOpacity(colour, 0.16) },
          ]}
        >
          {badge}
        </Text>
      )}
      <Text
        role="heading"
        aria-level={1}
        numberOfLines={titleLines}
        maxFontSizeMultiplier={1.5}
        style={styles.title}
      >
        {title}
      </Text>
      {text ? (
        <Text numberOfLines={textLines} style={styles.text}>
          {text}
        </Text>
      ) : null}
      {children}
    </PictureHeader>
  );
}

const styles = StyleSheet.create({
  top: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  badge: {
    alignSelf: 'flex-start',
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 10,
    fontSize: 12,
    fontWeight: '800',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
  title: { color: colours.white, fontSize: 29, lineHeight: 34, fontWeight: '800', letterSpacing: -0.5 },
  text: { color: colours.soft, fontSize: 16, lineHeight: 23 },
});
