import { loadMapScreen } from '@/components/maps/loadMapScreen';
import { lazyScreen } from '@/components/navigation/lazyScreen';

export default lazyScreen(loadMapScreen);
