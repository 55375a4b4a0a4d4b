import { useEffect, useState } from 'react';
import { createPickedFiles } from './pickedFiles';

/** The files of a form that lives as long as its screen. */
export function usePickedFiles<Result = unknown>(options: Parameters<typeof createPickedFiles>[0]) {
  const [list] = useState(() => createPickedFiles<Result>(options));
  useEffect(() => {
    list.open();
    return list.leave;
  }, [list]);
  return list;
}
