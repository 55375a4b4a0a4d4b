import { useState } from 'react';

/** What belongs to one key, such as a walker's id or a choice of filters: another key begins with a new one. */
export function useKeyed<Value>(key: string, create: () => Value): Value {
  const make = () => ({ key, value: create() });
  const [current, setCurrent] = useState(make);
  if (current.key === key) return current.value;
  const next = make();
  setCurrent(next);
  return next.value;
}
