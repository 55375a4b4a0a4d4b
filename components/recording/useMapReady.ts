import { useEffect, useState } from 'react';

const MAX_WAIT_ONCE_SHOWN_MS = 5000;
const MAX_WAIT_FOR_STYLE_MS = 15_000;

/** Whether the map is drawn. Stops waiting after some seconds: without signal the map may never be ready. */
export function useMapReady(styleText: string, visible: boolean) {
  const [readyStyle, setReadyStyle] = useState<string>();
  const isReady = readyStyle === styleText;

  useEffect(() => {
    const timer = setTimeout(() => setReadyStyle(styleText), MAX_WAIT_FOR_STYLE_MS);
    return () => clearTimeout(timer);
  }, [styleText]);

  useEffect(() => {
    if (!visible || isReady) return;
    const timer = setTimeout(() => setReadyStyle(styleText), MAX_WAIT_ONCE_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [visible, isReady, styleText]);

  return [isReady, () => setReadyStyle(styleText)] as const;
}
