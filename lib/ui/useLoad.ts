import { useCallback, useEffect, useRef, useState } from 'react';

export interface Load<Value> {
  /** The newest answer; a failed reload keeps the one before. */
  value: Value | undefined;
  error: unknown;
  isLoading: boolean;
  reload: () => void;
}

/**
 * A screen's load: starts when the screen opens and whenever the key changes, aborts when the screen goes, and
 * lets only the newest answer count. Values of another key are never shown.
 */
export function useLoad<Value>(key: string, load: (signal: AbortSignal) => Promise<Value>): Load<Value> {
  const [state, setState] = useState<{ key: string; value?: Value; error?: unknown; isLoading: boolean }>({
    key,
    isLoading: true,
  });
  const current = useRef<AbortController | null>(null);
  const loader = useRef(load);
  useEffect(() => {
    loader.current = load;
  });

  const reload = useCallback(() => {
    current.current?.abort();
    const controller = new AbortController();
    current.current = controller;
    setState((before) => ({ key, value: before.key === key ? before.value : undefined, isLoading: true }));
    loader.current(controller.signal).then(
      (value) => {
        if (!controller.signal.aborted) setState({ key, value, isLoading: false });
      },
      (error) => {
        if (!controller.signal.aborted) setState((before) => ({ ...before, error, isLoading: false }));
      },
    );
  }, [key]);

  useEffect(() => {
    reload();
    return () => current.current?.abort();
  }, [reload]);

  return state.key === key
    ? { value: state.value, error: state.error, isLoading: state.isLoading, reload }
    : { value: undefined, error: undefined, isLoading: true, reload };
}
