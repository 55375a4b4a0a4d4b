import { navigation } from '@/platform/navigation';
import { StravaPicker } from './StravaPickerModal';

export const StravaImportScreen = () => <StravaPicker onClose={() => navigation.back('/mytrails')} />;
