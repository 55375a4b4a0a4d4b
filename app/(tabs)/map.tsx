import { loadMapScreen } from '@/components/mapScreen/loadMapScreen';
import { lazyScreen } from '@/components/navigation/lazyScreen';

export default lazyScreen(loadMapScreen);
