import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';
import { onAccountChange } from '@/lib/session/onAccountChange';

type KeptState<Value> = StoreApi<{ value: Value }>;

/** A value for `useKeptState`. It is forgotten when somebody else signs in. */
export function createKeptState<Value>(initial: Value): KeptState<Value> {
  const state = createStore(() => ({ value: initial }));
  onAccountChange(() => state.setState({ value: initial }));
  return state;
}

/** Like `useState`, but the next visit to the screen finds the value as it was left. */
export function useKeptState<Value>(state: KeptState<Value>) {
  const { value } = useStore(state);
  return [value, (next: Value) => state.setState({ value: next })] as const;
}
