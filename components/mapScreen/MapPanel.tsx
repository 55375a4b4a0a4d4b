import type { LucideIcon } from 'lucide-react-native';
import Download from 'lucide-react-native/icons/download';
import Layers from 'lucide-react-native/icons/layers';
import Search from 'lucide-react-native/icons/search';
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Text } from '@/components/ui/Text';
import type { MapPanel as PanelKind } from '@/lib/mapScreen/mapScreen';
import { CHARCOAL_BORDER } from '@/lib/ui/theme';
import { ClassificationPanel } from './ClassificationPanel';
import { LayersPanel } from './LayersPanel';
import { MapSheetHeader } from './MapSheetHeader';
import { OfflineMapsPanel } from './OfflineMapsPanel';
import { UnifiedSearchPanel } from './UnifiedSearchPanel';

interface Panel {
  Icon: LucideIcon | typeof CairnIcon;
  colour: string;
  title: string;
  subtitle: string;
  closeLabel: string;
  Content: ComponentType;
}

export const PANELS: Record<PanelKind, Panel> = {
  fells: {
    Icon: CairnIcon,
    colour: '#86a67b',
    title: 'Explore fells',
    subtitle: 'Choose hill lists, check progress and keep the map readable',
    closeLabel: 'Close Fells panel',
    Content: ClassificationPanel,
  },
  layers: {
    Icon: Layers,
    colour: '#a78bfa',
    title: 'Map layers',
    subtitle: 'Change the map style and switch useful overlays on or off',
    closeLabel: 'Close map layers',
    Content: LayersPanel,
  },
  offline: {
    Icon: Download,
    colour: '#86a67b',
    title: 'Offline maps',
    subtitle: 'Save the map before your route takes you out of signal',
    closeLabel: 'Close offline maps',
    Content: OfflineMapsPanel,
  },
  search: {
    Icon: Search,
    colour: '#38bdf8',
    title: 'Find on the map',
    subtitle: 'Search fells, places, postcodes and landmarks',
    closeLabel: 'Close map search',
    Content: UnifiedSearchPanel,
  },
};

export function MapPanel({ kind }: { kind: PanelKind }) {
  const { Icon, colour, title, subtitle, closeLabel, Content } = PANELS[kind];
  return (
    <>
      <View style={styles.head}>
        <MapSheetHeader
          icon={
            <View style={styles.tile}>
              <Icon size={21} color={colour} />
            </View>
          }
          title={title}
          closeLabel={closeLabel}
        >
          <Text numberOfLines={2} look="small">
            {subtitle}
          </Text>
        </MapSheetHeader>
      </View>
      <Content />
    </>
  );
}

const styles = StyleSheet.create({
  head: { paddingBottom: 12, borderBottomWidth: 1, borderBottomColor: CHARCOAL_BORDER },
  tile: {
    width: 42,
    height: 42,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'rgba(134,166,123,0.3)',
    backgroundColor: 'rgba(134,166,123,0.1)',
  },
});
