import { useLocalSearchParams } from 'expo-router';
import { lazyScreen } from '@/components/navigation/lazyScreen';

const HillPage = lazyScreen(async () => (await import('@/components/hills/HillPage')).HillPage);

export default function HillRoute() {
  const { slug } = useLocalSearchParams<{ slug: string }>();
  return <HillPage slug={slug} />;
}
