import Star from 'lucide-react-native/icons/star';
import { Notice } from '@/components/ui/Notice';
import { colours } from '@/lib/ui/theme';
import type { PageProps } from '../useActivityPage';

export function PersonalBest({ activity, parts }: PageProps) {
  const best = parts.context?.personalBest;
  if (!activity.completed || !best) return null;
  return (
    <Notice
      Icon={Star}
      colour={colours.warning}
      title="New personal best"
      text={best.categories.join(' · ')}
    />
  );
}
