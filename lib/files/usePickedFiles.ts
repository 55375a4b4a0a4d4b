import { useEffect, useState } from 'react';
import { createPickedFiles } from './pickedFiles';

/** The picked files of a form, for as long as its screen is open. */
export function usePickedFiles<Result = unknown>(options: Parameters<typeof createPickedFiles>[0]) {
  const [list] = useState(() => createPickedFiles<Result>(options));
  useEffect(() => {
    list.open();
    return list.close;
  }, [list]);
  return list;
}
