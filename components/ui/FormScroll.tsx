import { type ComponentProps, createContext, type ReactNode, use, useEffect, useRef } from 'react';
import { ScrollView, type View } from 'react-native';
import { FormLock } from './formLock';

/** Space to leave above a part that is scrolled into view. */
const HEAD_ROOM = 16;

/** React Native's `ScrollView` has this method, but its types don't. */
interface WithContent {
  getInnerViewRef: () => View | null;
}

const ScrollIntoViewContext = createContext<(part: View) => void>(() => {});

interface Props extends ComponentProps<typeof ScrollView> {
  /** The form is being sent: nothing in it can be pressed or changed. */
  isLocked?: boolean;
}

/**
 * The scroll view of a form. Parts with `useScrollIntoView` scroll into view when they appear: they may be
 * above the fields or behind the keyboard.
 */
export function FormScroll({ isLocked = false, children, ...props }: Props) {
  const scroll = useRef<ScrollView>(null);
  const shown = useRef({ from: 0, height: 0 });

  function bringIntoView(part: View) {
    const inner = (scroll.current as WithContent | null)?.getInnerViewRef();
    if (!inner) return;
    part.measureLayout(inner, (_x, y, _width, height) => {
      const { from, height: room } = shown.current;
      if (y < from || y + height > from + room) scroll.current?.scrollTo({ y: Math.max(0, y - HEAD_ROOM) });
    });
  }

  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={32}
      {...props}
      ref={scroll}
      onScroll={({ nativeEvent }) => {
        shown.current.from = nativeEvent.contentOffset.y;
      }}
      onLayout={({ nativeEvent }) => {
        shown.current.height = nativeEvent.layout.height;
      }}
    >
      <ScrollIntoViewContext value={bringIntoView}>
        <FormLock value={isLocked}>{children}</FormLock>
      </ScrollIntoViewContext>
    </ScrollView>
  );
}

/**
 * Returns a ref for a part of a form that should scroll into view, when it appears and when `text` changes.
 * With null, the part stays where it is.
 */
export function useScrollIntoView(text: ReactNode) {
  const part = useRef<View>(null);
  const bringIntoView = useRef(use(ScrollIntoViewContext));
  useEffect(() => {
    if (part.current && text !== null) bringIntoView.current(part.current);
  }, [text]);
  return part;
}
