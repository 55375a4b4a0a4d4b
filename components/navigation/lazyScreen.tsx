import { type ComponentType, useEffect, useState } from 'react';
import { Spinner } from '@/components/ui/Spinner';

const PATIENCE_MS = 300;

/**
 * A screen whose code loads when it is first opened, for what the first screens can do without. Opened again, it is
 * there at once. (React's own lazy components keep their place empty for a third of a second, however fast they load.)
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let Loaded: ComponentType<Props> | null = null;

  // biome-ignore lint/correctness/noComponentHookFactories: a route file makes its screen once, as it loads.
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => Loaded);
    const [failure, setFailure] = useState<{ error: unknown } | null>(null);

    useEffect(() => {
      if (Loaded) return;
      load().then(
        (screen) => {
          Loaded = screen;
          setScreen(() => screen);
        },
        (error) => setFailure({ error }),
      );
    }, []);

    // The error screen's "Try again" draws this anew, and so loads again.
    if (failure) throw failure.error;
    return Screen ? <Screen {...props} /> : <Loading />;
  };
}

/** Most code is there sooner than a spinner could be seen turning. */
function Loading() {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setLong, PATIENCE_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return isLong && <Spinner fills />;
}
