import { useLocalSearchParams } from 'expo-router';
import { HillPage } from '@/components/hills/HillPage';

export default function HillRoute() {
  const { slug } = useLocalSearchParams<{ slug: string }>();
  return <HillPage slug={slug} />;
}
