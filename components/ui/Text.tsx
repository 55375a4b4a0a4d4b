import { type ComponentProps, createContext, type Ref, use } from 'react';
import {
  PixelRatio,
  Text as PlainText,
  TextInput as PlainTextInput,
  Platform,
  StyleSheet,
  type TextStyle,
} from 'react-native';
import { colours, fontFace } from '@/lib/ui/theme';
import { FittedText } from '@/platform/fittedText';
import { FormLock } from './formLock';

/** How far the phone's font size may enlarge the texts of forms. */
export const ACCESSIBLE_FONT_SCALE_LIMIT = 1.8;

/** How far the phone's font size may enlarge the texts inside; a text's own limit wins. */
export const FontScaleLimit = createContext<number | undefined>(1.5);

// Each weight is a face of its own. A browser would embolden one that is bold already; Outfit has no italics, so it may
// still slant. Android would look for that face's own bold, find none, and take the system's typeface instead.
const TRUE_WEIGHT: TextStyle =
  Platform.OS === 'web' ? ({ fontSynthesis: 'style' } as TextStyle) : { fontWeight: 'normal' };

const faces: Record<string, TextStyle> = {};

/** Always the same style for a face: a browser keeps one rule for it, and writes any other anew onto every text. */
const inFace = (fontFamily: string) =>
  (faces[fontFamily] ??= StyleSheet.create({ face: { ...TRUE_WEIGHT, fontFamily } }).face);

/** Larger letters get more lines, so that a text keeps its words. */
const linesAt = (fontScale: number, lines?: number) => lines && Math.ceil(lines * fontScale);

/** An empty line would take the place of one with words, and the last might be left with nothing but "…". */
const withoutEmptyLines = (text: string) => text.replace(/\s*\n\s*/g, '\n');

/** What most texts are. A style may add to a look; a text that none of them fits has a style alone. */
const LOOKS = StyleSheet.create({
  /** Of a part of a page. */
  heading: { color: colours.text, fontSize: 18, fontWeight: '800' },
  /** Of a card. */
  title: { color: colours.text, fontSize: 17, fontWeight: '700' },
  /** What a row is about. */
  name: { color: colours.text, fontSize: 16, fontWeight: '700' },
  item: { color: colours.text, fontSize: 15, fontWeight: '700' },
  /** Several lines to read. */
  reading: { color: colours.soft, fontSize: 15, lineHeight: 22 },
  /** Says more about what stands above it. */
  note: { color: colours.muted, fontSize: 14, lineHeight: 20 },
  /** Facts beside a name, on one line. */
  quiet: { color: colours.muted, fontSize: 14 },
  small: { color: colours.muted, fontSize: 13 },
  tiny: { color: colours.muted, fontSize: 12 },
});

interface Props extends ComponentProps<typeof PlainText> {
  look?: keyof typeof LOOKS;
}

/** The platform's text in the app's typeface: a style only says how heavy a text is. */
export function Text({ look, style: own, children, ...props }: Props) {
  const style = look ? [LOOKS[look], own] : own;
  const { fontFamily, fontWeight } = StyleSheet.flatten<TextStyle>(style) ?? {};
  const limit = use(FontScaleLimit);
  const { maxFontSizeMultiplier = limit, adjustsFontSizeToFit, numberOfLines, 'aria-live': live } = props;
  const fontScale = Math.min(PixelRatio.getFontScale(), maxFontSizeMultiplier || Infinity);
  const Drawn = adjustsFontSizeToFit ? FittedText : PlainText;
  return (
    <Drawn
      {...props}
      // Of all the phone's parts, its texts alone don't know this by the browsers' name.
      accessibilityLiveRegion={live === 'off' ? 'none' : live}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={adjustsFontSizeToFit ? numberOfLines : linesAt(fontScale, numberOfLines)}
      style={[style, inFace(fontFamily ?? fontFace(fontWeight))]}
    >
      {numberOfLines && typeof children === 'string' ? withoutEmptyLines(children) : children}
    </Drawn>
  );
}

/** The caret shows the focus; browsers would add a frame of their own colour. */
const UNFRAMED: TextStyle = { outlineStyle: 'solid', outlineWidth: 0 };

const LOCKED: TextStyle = { opacity: 0.5 };

// A browser would begin with two rows; the style says how tall an input is.
const ONE_ROW = Platform.OS === 'web' ? { rows: 1 } : null;

/** On phones an input of several lines grows with its text by itself. */
const GROWING = Platform.OS === 'web' ? ({ fieldSizing: 'content' } as TextStyle) : null;

/** The platform's text input in the app's typeface, without a look of its own: forms have `TextField`. */
export function TextInput({
  style,
  ...props
}: ComponentProps<typeof PlainTextInput> & { ref?: Ref<PlainTextInput> }) {
  const isLocked = use(FormLock);
  return (
    <PlainTextInput
      maxFontSizeMultiplier={use(FontScaleLimit)}
      placeholderTextColor={colours.muted}
      {...ONE_ROW}
      {...props}
      editable={!isLocked && props.editable}
      style={[
        { fontFamily: fontFace() },
        UNFRAMED,
        props.multiline && GROWING,
        style,
        TRUE_WEIGHT,
        isLocked && LOCKED,
      ]}
    />
  );
}
