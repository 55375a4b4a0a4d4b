import { type ComponentType, useEffect, useState } from 'react';
import { Spinner } from '@/components/ui/Spinner';

const SPINNER_DELAY_MS = 300;

/**
 * A screen whose code is loaded when it is first opened, so that the app itself starts faster. After that, it
 * opens at once. (`React.lazy` would leave it empty for a third of a second, however fast the code loads.)
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let Loaded: ComponentType<Props> | null = null;

  // biome-ignore lint/correctness/noComponentHookFactories: modules call this only once, while they are loaded.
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

    // "Try again" on the error screen mounts this component again, and so loads the code again.
    if (failure) throw failure.error;
    return Screen ? <Screen {...props} /> : <Loading />;
  };
}

/** The spinner comes a little later, because most code is loaded before anyone could see it. */
function Loading() {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setLong, SPINNER_DELAY_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return isLong && <Spinner fills />;
}
