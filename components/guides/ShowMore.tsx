import { useState } from 'react';
import { Button } from '@/components/ui/Button';

/** So many rows at a time; another key starts afresh. */
export function useShown(step: number, key: string) {
  const [{ shown, of }, setShown] = useState({ shown: step, of: key });
  const count = of === key ? shown : step;
  return { count, more: () => setShown({ shown: count + step, of: key }) };
}

interface Props {
  label: string;
  spoken?: string;
  isBusy?: boolean;
  onPress: () => void;
}

export const ShowMore = (props: Props) => <Button kind="outline" {...props} />;
