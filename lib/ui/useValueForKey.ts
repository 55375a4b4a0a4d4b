import { useState } from 'react';

/** Keeps a value while the key, such as a user's id, stays the same. A new key gets a new value. */
export function useValueForKey<Value>(key: string, create: () => Value): Value {
  const make = () => ({ key, value: create() });
  const [current, setCurrent] = useState(make);
  if (current.key === key) return current.value;
  const next = make();
  setCurrent(next);
  return next.value;
}
