import BookOpen from 'lucide-react-native/icons/book-open';
import { EmptyState } from '@/components/ui/EmptyState';

export const NoGuides = ({ title, text }: { title?: string; text: string }) =>
  title ? (
    <EmptyState Icon={BookOpen} title={title} text={text} />
  ) : (
    <EmptyState Icon={BookOpen} title={text} />
  );
