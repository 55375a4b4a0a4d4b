import { lazyScreen } from '@/components/navigation/lazyScreen';

export default lazyScreen(
  async () => (await import('@/components/activities/RoutePhotosScreen')).RoutePhotosScreen,
);
