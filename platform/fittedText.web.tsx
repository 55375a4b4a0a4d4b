import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { Text } from 'react-native';

const SMALLEST = 0.5;

/** React Native's own `adjustsFontSizeToFit` does nothing in the browser: what doesn't fit would be cut off. */
export function FittedText({ minimumFontScale = SMALLEST, ...props }: ComponentProps<typeof Text>) {
  const text = useRef<Text>(null);
  useLayoutEffect(() => {
    const element = text.current as unknown as HTMLElement | null;
    if (!element?.parentElement) return;
    const shrink = () => {
      const draw = (scale: number) => element.style.setProperty('zoom', String(scale));
      let scale = 1;
      draw(scale);
      // Letters can keep their width when they grow a little smaller, so once isn't always enough.
      while (
        scale > minimumFontScale &&
        element.scrollWidth > element.clientWidth &&
        element.clientWidth > 0
      ) {
        // Both are rounded: the last fraction of a pixel would cost the last letters.
        scale = Math.max(minimumFontScale, (scale * (element.clientWidth - 1)) / element.scrollWidth);
        draw(scale);
      }
    };
    shrink();
    let frame = 0;
    // In the next frame: an observer that changes what it observes is cut short.
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(shrink);
    });
    observer.observe(element.parentElement);
    observer.observe(element);
    return () => {
      cancelAnimationFrame(frame);
      observer.disconnect();
    };
  });
  return <Text ref={text} {...props} />;
}
