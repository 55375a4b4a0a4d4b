import { lazyScreen } from '@/components/navigation/lazyScreen';

export default lazyScreen(
  async () => (await import('@/components/community/UserProfileScreen')).UserProfileScreen,
);
