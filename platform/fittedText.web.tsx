import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { Text } from 'react-native';

const SMALLEST = 0.5;

/** Text that shrinks to fit on its line. In a browser, React Native's `adjustsFontSizeToFit` does nothing. */
export function FittedText({ minimumFontScale = SMALLEST, ...props }: ComponentProps<typeof Text>) {
  const text = useRef<Text>(null);
  useLayoutEffect(() => {
    const element = text.current as unknown as HTMLElement | null;
    if (!element?.parentElement) return;
    const shrink = () => {
      const draw = (scale: number) => element.style.setProperty('zoom', String(scale));
      let scale = 1;
      draw(scale);
      // After a small change of size, letters may keep their old width. So one step may not be enough.
      while (
        scale > minimumFontScale &&
        element.scrollWidth > element.clientWidth &&
        element.clientWidth > 0
      ) {
        // Both widths are rounded. One spare pixel keeps the last letters from being cut off.
        scale = Math.max(minimumFontScale, (scale * (element.clientWidth - 1)) / element.scrollWidth);
        draw(scale);
      }
      // A text can also be wider by a fraction of a pixel. It would then lose its last letters to an ellipsis.
      element.style.textOverflow = element.scrollWidth > element.clientWidth ? 'ellipsis' : 'clip';
    };
    shrink();
    let frame = 0;
    // Waits for the next frame: browsers interrupt a ResizeObserver that resizes the element it observes.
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
