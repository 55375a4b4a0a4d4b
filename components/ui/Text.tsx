import { type ComponentProps, createContext, type ReactNode, type Ref, use } from 'react';
import {
  Dimensions,
  PixelRatio,
  Text as PlainText,
  TextInput as PlainTextInput,
  Platform,
  StyleSheet,
  type TextStyle,
} from 'react-native';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { colours, fontFace } from '@/lib/ui/theme';
import { FittedText } from '@/platform/fittedText';
import { FormLock } from './formLock';

/** How far the phone's font size may enlarge the texts of forms. */
export const ACCESSIBLE_FONT_SCALE_LIMIT = 1.8;

/** How far the phone's font size may enlarge the texts inside; a text's own limit wins. */
export const FontScaleLimit = createContext<number | undefined>(1.5);

// Each weight of the app's font is a font of its own, so the platform must not make it bolder. Browsers would
// thicken letters that are already bold. They may still slant them, since Outfit has no italics. Android
// would look for a bold version of the bold font, find none, and use the system's font instead.
const TRUE_WEIGHT: TextStyle =
  Platform.OS === 'web' ? ({ fontSynthesis: 'style' } as TextStyle) : { fontWeight: 'normal' };

const faces: Record<string, TextStyle> = {};

/**
 * Returns the same object for the same font. Browsers then need only one CSS rule for it. Any other object
 * would be written into the style of every single text.
 */
const inFace = (fontFamily: string) =>
  (faces[fontFamily] ??= StyleSheet.create({ face: { ...TRUE_WEIGHT, fontFamily } }).face);

/** How much the phone enlarges texts. The user may change it while the app is open. */
const fontSize = createStore(() => ({ scale: PixelRatio.getFontScale() }));
Dimensions.addEventListener('change', () => fontSize.setState({ scale: PixelRatio.getFontScale() }));

/** Allows more lines for a larger font, so that the text isn't cut off earlier. */
const linesAt = (fontScale: number, lines?: number) => lines && Math.ceil(lines * fontScale);

/** If the number of lines is limited, an empty one would waste space, and the last might only be "…". */
const withoutEmptyLines = (text: string) => text.replace(/\s*\n\s*/g, '\n');

/**
 * Joins the parts of a text. When Chrome translates a page, it replaces the texts in it. React notices this only
 * if an element has no more than one, and otherwise fails to change them.
 */
const joinParts = (children: ReactNode) =>
  Array.isArray(children) && children.every((part) => !part || typeof part !== 'object')
    ? children.filter((part) => typeof part !== 'boolean').join('')
    : children;

/** The most common text styles. `style` can add to them. */
const LOOKS = StyleSheet.create({
  /** The title of a part of a page. */
  heading: { color: colours.text, fontSize: 18, fontWeight: '800' },
  /** The title of a card. */
  title: { color: colours.text, fontSize: 17, fontWeight: '700' },
  /** The name of a row. */
  name: { color: colours.text, fontSize: 16, fontWeight: '700' },
  item: { color: colours.text, fontSize: 15, fontWeight: '700' },
  /** Text of several lines. */
  reading: { color: colours.soft, fontSize: 15, lineHeight: 22 },
  /** An explanation of the text above it. */
  note: { color: colours.muted, fontSize: 14, lineHeight: 20 },
  /** Facts beside a name, on one line. */
  quiet: { color: colours.muted, fontSize: 14 },
  small: { color: colours.muted, fontSize: 13 },
  tiny: { color: colours.muted, fontSize: 12 },
});

interface Props extends ComponentProps<typeof PlainText> {
  look?: keyof typeof LOOKS;
}

/** React Native's `Text` in the app's font. The style's `fontWeight` picks the font. */
export function Text({ look, style: own, children, ...props }: Props) {
  const style = look ? [LOOKS[look], own] : own;
  const { fontFamily, fontWeight } = StyleSheet.flatten<TextStyle>(style) ?? {};
  const limit = use(FontScaleLimit);
  const { maxFontSizeMultiplier = limit, adjustsFontSizeToFit, numberOfLines, 'aria-live': live } = props;
  const fontScale = Math.min(
    useStore(fontSize, ({ scale }) => scale),
    maxFontSizeMultiplier || Infinity,
  );
  const Drawn = adjustsFontSizeToFit ? FittedText : PlainText;
  const text = joinParts(children);
  return (
    <Drawn
      // Texts beside an element can't be joined. A new key replaces them all when one of them changes.
      key={Platform.OS === 'web' && Array.isArray(text) ? text.join() : undefined}
      {...props}
      // On phones, `Text` is the only component that doesn't know `aria-live`.
      accessibilityLiveRegion={live === 'off' ? 'none' : live}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={adjustsFontSizeToFit ? numberOfLines : linesAt(fontScale, numberOfLines)}
      style={[style, inFace(fontFamily ?? fontFace(fontWeight))]}
    >
      {numberOfLines && typeof text === 'string' ? withoutEmptyLines(text) : text}
    </Drawn>
  );
}

/** Removes the browser's focus ring, since the caret already shows the focus. */
const UNFRAMED: TextStyle = { outlineStyle: 'solid', outlineWidth: 0 };

const LOCKED: TextStyle = { opacity: 0.5 };

// A browser would make the input at least two rows tall. Here, the style sets the height.
const ONE_ROW = Platform.OS === 'web' ? { rows: 1 } : null;

/** Makes an input of several lines grow with its text in browsers. On phones, it does so by itself. */
const GROWING = Platform.OS === 'web' ? ({ fieldSizing: 'content' } as TextStyle) : null;

/** React Native's `TextInput` in the app's font, without any other design. In forms, use `TextField`. */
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
