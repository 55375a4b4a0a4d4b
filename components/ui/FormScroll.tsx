import { type ComponentProps, createContext, use, useEffect, useRef } from 'react';
import { ScrollView, type View } from 'react-native';
import { FormLock } from './formLock';

/** Room left above what is brought into view. */
const HEAD_ROOM = 16;

/** The library's types lack it. */
interface WithContent {
  getInnerViewRef: () => View | null;
}

const Scroller = createContext<(part: View) => void>(() => {});

interface Props extends ComponentProps<typeof ScrollView> {
  /** The form is being sent: nothing in it can be pressed or written. */
  isLocked?: boolean;
}

/** Scrolls a form, and brings what is new into view: its messages stand above the fields, the keyboard below. */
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
      <Scroller value={bringIntoView}>
        <FormLock value={isLocked}>{children}</FormLock>
      </Scroller>
    </ScrollView>
  );
}

/** For a part that must be seen when it appears, and when the given text changes; null for one that may wait. */
export function useIntoView(text: string | null) {
  const part = useRef<View>(null);
  const bringIntoView = useRef(use(Scroller));
  useEffect(() => {
    if (part.current && text !== null) bringIntoView.current(part.current);
  }, [text]);
  return part;
}
