import type { ReactElement } from 'react';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { apiErrorMessage } from '@/lib/api/client';
import type { Load } from '@/lib/ui/load';
import { useExistingLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';

interface Props<Guide> {
  guides: Load<Guide[]>;
  /** What the list holds, such as "route guides". */
  noun: string;
  row: (guide: Guide) => ReactElement;
  /** Shown if there are no guides. */
  none: ReactElement;
}

/** A list of guides that are loaded all at once and shown twelve at a time. */
export function GuideList<Guide>({ guides, noun, row, none }: Props<Guide>) {
  const { value, error, reload } = useExistingLoad(guides);
  const { count, more } = useShowMore(12);
  if (error) {
    const message = `${noun[0]!.toUpperCase()}${noun.slice(1)} could not be loaded.`;
    return (
      <LoadFailureState
        compact
        message={apiErrorMessage(error, message)}
        onRetry={reload}
        retrySpoken="Try loading guides again"
      />
    );
  }
  if (!value) return <Spinner fills />;
  if (value.length === 0) return none;
  return (
    <>
      {value.slice(0, count).map(row)}
      {value.length > count && <Button kind="outline" label={`Show more ${noun}`} onPress={more} />}
    </>
  );
}
